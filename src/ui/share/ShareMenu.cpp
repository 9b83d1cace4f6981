// FIRST CUT
#include "ui/share/ShareMenu.h"

#include <QPushButton>

CShareMenu::CShareMenu(QWidget* parent)
    : QDialog(parent), FlickrBtn(new QPushButton(this)), FaceBookBtn(new QPushButton(this))
{}
