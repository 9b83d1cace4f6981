#pragma once

#include <QByteArray>
#include <QString>

#include <memory>

namespace codec {

/// The values of an image entity's "colorspace".
enum class EColorSpace { Srgb, AdobeRgb, ProPhoto };

/// The file of a shipped profile, which is looked for in the current folder.
QString profileName(EColorSpace space);

/// Empty when the file cannot be read.
QByteArray readProfile(const QString& path);

/// A conversion between two ICC profiles. Several threads may apply one at the same time.
class CColorTransform
{
public:
    enum class ELayout { Bgr8, Rgb16, Bgr16 };

    CColorTransform() = default;
    /// `intent` is one of the four ICC rendering intents, 0 to 3.
    CColorTransform(const QByteArray& from, ELayout fromLayout, const QByteArray& to, ELayout toLayout, int intent);

    /// False when a profile is missing, damaged or not an RGB one.
    explicit operator bool() const { return m_transform != nullptr; }

    void apply(const void* source, void* target, int pixels) const;

private:
    std::shared_ptr<void> m_transform;
};

} // namespace codec
