/*
 * Lays out a small fixed-size form with one name field and two buttons that end the dialog as
 * accepted or rejected. It does not check the name itself; that is left to the caller.
 */
#include "ui/share/NewAlbumDialog.h"

#include "ui/common/PictureButton.h"
#include "ui/share/LimitedTextEdit.h"

#include <QLabel>

namespace {
// Counted in UTF-16 units, so a character outside the basic plane uses two of the 30.
constexpr int kLongestName = 30;
}

CNewAlbumDialog::CNewAlbumDialog(QWidget* parent)
    : CFramelessDialog(parent, "newAlbumDialog", "ShareView/pic/beijing.png"),
      m_pName(new CLimitedTextEdit(this, "nameStr", kLongestName, CLimitedTextEdit::ELines::One))
{
    setWindowTitle(tr("New album"));
    auto* caption = new QLabel(tr("Name"), this);
    caption->setProperty("caption", true);
    caption->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    // Positions are absolute: the caption ends at 18 + 61 = 79, 8 pixels before the field at 87. A
    // longer translation does not push the field aside.
    caption->setGeometry(18, 28, 61, 21);
    m_pName->setAccessibleName(tr("Album name"));
    m_pName->setGeometry(87, 25, 156, 28);
    m_pName->setFocus();

    auto* ok = new CPictureButton(this, "okButton", tr("OK"),
                                  SButtonPictures::of("ShareView/pic/ok_btn", {"_Normal", "_Hover", "_Pressed"}));
    ok->move(40, 70);
    ok->setDefault(true);
    connect(ok, &QPushButton::clicked, this, &QDialog::accept);

    auto* cancel = new CPictureButton(this, "cancelButton", tr("Cancel"),
                                      SButtonPictures::of("ShareView/pic/cancel", {"_default", "_hover", "_pressed"}));
    cancel->move(140, 70);
    connect(cancel, &QPushButton::clicked, this, &QDialog::reject);
}

QString CNewAlbumDialog::getAlbumName() const
{
    // The text is returned as typed, without trimming. It can be read after exec() returns, as the
    // field lives as long as the dialog.
    return m_pName->toPlainText();
}
