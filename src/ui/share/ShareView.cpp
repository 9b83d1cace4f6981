// FIRST CUT
#include "ui/share/ShareView.h"

CShareView::CShareView(QWidget* parent) : QDialog(parent) {}

void CShareView::setDisplayImage(const QImage&, int) {}

void CShareView::setSaveParam(const QString&, int, bool) {}
