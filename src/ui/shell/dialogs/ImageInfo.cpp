/*
 * Places a table of captions and named value labels at fixed positions over a background picture.
 * The values are filled by `showPictureFacts`, which gets the panel itself, while `showDimensions`
 * overwrites just one of them afterwards. A later `setExifValue` therefore replaces what
 * `showDimensions` wrote.
 */
#include "ui/shell/dialogs/ImageInfo.h"

#include "ui/common/ElidedLabel.h"
#include "ui/common/Resources.h"
#include "ui/shell/dialogs/FormParts.h"
#include "ui/shell/dialogs/PictureFacts.h"

#include <QCoreApplication>
#include <QLabel>
#include <QPainter>

namespace {

struct SRow
{
    const char* captionName;
    const char* caption;
    const char* valueName;
};

// The captions are source texts in Chinese, looked up under "ImageInfo" when the panel is built;
// the other context, `kContext`, serves the values.
constexpr SRow kRows[]{
    {"label", QT_TRANSLATE_NOOP("ImageInfo", "图片名称:"), "sFileNameInfo"},
    {"label_9", QT_TRANSLATE_NOOP("ImageInfo", "文件位置:"), "sWhere"},
    {"label_3", QT_TRANSLATE_NOOP("ImageInfo", "文件类型:"), "sFileType"},
    {"label_16", QT_TRANSLATE_NOOP("ImageInfo", "快门速度:"), "sShutter"},
    {"label_21", QT_TRANSLATE_NOOP("ImageInfo", "光圈大小:"), "sAperture"},
    {"label_5", QT_TRANSLATE_NOOP("ImageInfo", "文件大小:"), "sSize"},
    {"label_18", QT_TRANSLATE_NOOP("ImageInfo", "相机厂商:"), "sCameraFactory"},
    {"label_19", QT_TRANSLATE_NOOP("ImageInfo", "感光度:"), "sIsospeed"},
    {"label_11", QT_TRANSLATE_NOOP("ImageInfo", "图片尺寸:"), "sDimensions"},
    {"label_17", QT_TRANSLATE_NOOP("ImageInfo", "相机型号:"), "sCamera"},
    {"label_20", QT_TRANSLATE_NOOP("ImageInfo", "焦距:"), "sLensLength"},
};

constexpr const char* kContext = "CImageInfo";

} // namespace

CImageInfo::CImageInfo(QWidget* parent) : QDialog(parent)
{
    setObjectName("ImageInfo");
    // Replaces the dialog's window type too, which makes the panel a child widget inside its
    // parent instead of a window of its own.
    setWindowFlags(Qt::FramelessWindowHint);
    // Lets a click give the panel the focus; without having it, the panel would never get the
    // event that hides it.
    setFocusPolicy(Qt::ClickFocus);
    setFixedSize(204, 391);

    form::label(this, "heading", QCoreApplication::translate("ImageInfo", "Information"))->setGeometry(16, 8, 172, 24);
    const QString nothing = QCoreApplication::translate(kContext, "N/A");
    int top = 52;
    for (const SRow& row : kRows) {
        QLabel* caption = form::label(this, row.captionName, QCoreApplication::translate("ImageInfo", row.caption));
        caption->setProperty("caption", true);
        caption->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
        caption->setGeometry(4, top, 80, 16);
        (new CElidedLabel(this, row.valueName, nothing))->setGeometry(92, top, 108, 16);
        // The eleventh row starts at 52 + 10 * 30 = 352 and ends at 368, within the height of 391.
        // Another row would end at 398 and be cut off.
        top += 30;
    }
}

void CImageInfo::setExifValue(const QStringList& exif, const QString& path, const QString& dimensions, int kind)
{
    showPictureFacts(*this, kContext, exif, path, dimensions, kind);
}

void CImageInfo::showDimensions(QSize size)
{
    // Depends on the name in `kRows`: the result is used unchecked, so renaming that row's value
    // would crash here.
    auto* label = findChild<QLabel*>("sDimensions");
    label->setText(QString("%1*%2").arg(size.width()).arg(size.height()));
    // The label may elide its text, and the tool tip still gives the size in full, such as
    // "640*480".
    label->setToolTip(label->text());
}

void CImageInfo::focusOutEvent(QFocusEvent*)
{
    hide();
}

void CImageInfo::paintEvent(QPaintEvent*)
{
    // Painted before the child labels, so it lies behind them.
    QPainter(this).drawPixmap(0, 0, resources::pixmap("ToolBar/ImageInfo.png"));
}
