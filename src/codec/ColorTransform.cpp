#include "codec/ColorTransform.h"

#include <QFile>
#include <lcms2.h>

namespace codec {
namespace {

using Profile = std::unique_ptr<void, decltype(&cmsCloseProfile)>;

/// Without its tables in floating point. They may name one step thousands of times, which keeps Little CMS busy for
/// hours, and what they say has to be in other tables as well.
Profile openProfile(const QByteArray& bytes)
{
    Profile profile(bytes.isEmpty() ? nullptr : cmsOpenProfileFromMem(bytes.constData(), cmsUInt32Number(bytes.size())),
                    cmsCloseProfile);
    for (const auto tag : {cmsSigDToB0Tag, cmsSigDToB1Tag, cmsSigDToB2Tag, cmsSigDToB3Tag}) {
        if (profile)
            cmsWriteTag(profile.get(), tag, nullptr);
    }
    return profile;
}

cmsUInt32Number formatOf(CColorTransform::ELayout layout)
{
    using enum CColorTransform::ELayout;
    return layout == Bgr8 ? TYPE_BGR_8 : layout == Rgb16 ? TYPE_RGB_16 : TYPE_BGR_16;
}

} // namespace

QString profileName(EColorSpace space)
{
    switch (space) {
    case EColorSpace::AdobeRgb:
        return "AdobeRGB.icc";
    case EColorSpace::ProPhoto:
        return "Prophoto.icc";
    default:
        return "sRGB.icc";
    }
}

QByteArray readProfile(const QString& path)
{
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

CColorTransform::CColorTransform(const QByteArray& from, ELayout fromLayout, const QByteArray& to, ELayout toLayout,
                                 int intent)
{
    const Profile source = openProfile(from);
    const Profile target = openProfile(to);
    if (!source || !target)
        return;
    // For 16-bit input Little CMS would interpolate in a coarse table, which is off by 20 levels in 255 at the
    // edge of the smaller gamut.
    const cmsUInt32Number flags = fromLayout == ELayout::Bgr8 ? 0 : cmsFLAGS_NOOPTIMIZE;
    if (void* transform =
            cmsCreateTransform(source.get(), formatOf(fromLayout), target.get(), formatOf(toLayout), intent, flags))
        m_transform.reset(transform, cmsDeleteTransform);
}

void CColorTransform::apply(const void* source, void* target, int pixels) const
{
    cmsDoTransform(m_transform.get(), source, target, pixels);
}

} // namespace codec
