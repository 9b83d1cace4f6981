#pragma once

#include <QPushButton>

/// The pictures of a button, named as `resources::pixmap` takes them. One left empty falls back on a calmer one;
/// without `disabled` the button fades.
struct SButtonPictures
{
    QString normal;
    QString hover = {};
    QString pressed = {};
    QString checked = {};
    QString disabled = {};

    /// `of("Other/ok", {"", "_hover", "_press"})`: the stem, each suffix in the members' order, and ".png".
    [[nodiscard]] static SButtonPictures of(const QString& stem, const QStringList& suffixes);
};

/// A button that is nothing but its pictures. It has their size and never takes the focus.
class CPictureButton : public QPushButton
{
    Q_OBJECT

public:
    /// `words` is what the picture says.
    CPictureButton(QWidget* parent, const QString& objectName, const QString& words, const SButtonPictures& pictures);

    void setPictures(const SButtonPictures& pictures);
    /// The picture that the present state shows.
    [[nodiscard]] QString currentPicture() const;

protected:
    bool hitButton(const QPoint& position) const override;
    void paintEvent(QPaintEvent* event) override;

private:
    SButtonPictures m_pictures;
};
