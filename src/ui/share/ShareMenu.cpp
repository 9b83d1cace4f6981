#include "ui/share/ShareMenu.h"

#include "ui/common/PictureButton.h"

CShareMenu::CShareMenu(QWidget* parent)
    : CFramelessDialog(parent, "ShareMenu", "Share/shareMenuBack.png"),
      FaceBookBtn(
          new CPictureButton(this, "FaceBookBtn", "Facebook", SButtonPictures::of("Share/Facebook", {"", "_hover"}))),
      FlickrBtn(new CPictureButton(this, "FlickrBtn", "Flickr", SButtonPictures::of("Share/Flickr", {"", "_hover"})))
{
    setWindowFlag(Qt::WindowStaysOnTopHint);
    setFixedSize(184, 94);
    FlickrBtn->move(0, FaceBookBtn->height());
    setFocus();
}

void CShareMenu::focusOutEvent(QFocusEvent*)
{
    hide();
}
