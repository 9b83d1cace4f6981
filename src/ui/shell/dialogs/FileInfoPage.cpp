/*
 * Builds a page of captions and named value labels once, from a table, and fills it again for each
 * picture. `createHeader` makes the file name with its format sign, and `createRows` makes a line
 * for each table entry. `setExifValue` then hands the whole page to `showPictureFacts` and chooses
 * the sign itself, so the object names given here matter beyond the style.
 */
#include "ui/shell/dialogs/FileInfoPage.h"

#include "client/ClientTypes.h"
#include "ui/common/ElidedLabel.h"
#include "ui/common/PictureFormats.h"
#include "ui/common/Resources.h"
#include "ui/shell/dialogs/FormParts.h"
#include "ui/shell/dialogs/PictureFacts.h"

#include <QBoxLayout>
#include <QCoreApplication>
#include <QLabel>

namespace {

// One line of the page: the object names of its two labels, and a caption still untranslated.
struct SRow
{
    const char* captionName;
    const char* caption;
    const char* valueName;
    bool startsGroup = false;
};

// The order here is the order on the page. `QT_TRANSLATE_NOOP` only marks the captions for
// translation, and `createRows` looks them up under the same context, so the two must agree.
constexpr SRow kRows[]{
    {"label_6", QT_TRANSLATE_NOOP("AdjustmentWidget", "Created Time:"), "sCreated"},
    {"label_4", QT_TRANSLATE_NOOP("AdjustmentWidget", "File Form:"), "sFileType"},
    {"memorySize", QT_TRANSLATE_NOOP("AdjustmentWidget", "File Size:"), "sSize"},
    {"label_10", QT_TRANSLATE_NOOP("AdjustmentWidget", "File Site:"), "sWhere"},
    {"shutter", QT_TRANSLATE_NOOP("AdjustmentWidget", "Shutter Speed:"), "sShutter", true},
    {"cameraFactory", QT_TRANSLATE_NOOP("AdjustmentWidget", "Manufacturers:"), "sCameraFactory"},
    {"camera", QT_TRANSLATE_NOOP("AdjustmentWidget", "Camera Type:"), "sCamera"},
    {"aperture", QT_TRANSLATE_NOOP("AdjustmentWidget", "Aperture Size:"), "sAperture"},
    {"ISOSpeed", QT_TRANSLATE_NOOP("AdjustmentWidget", "ISO:"), "sIsospeed"},
    {"size", QT_TRANSLATE_NOOP("AdjustmentWidget", "Original Size:"), "sDimensions"},
    {"lens", QT_TRANSLATE_NOOP("AdjustmentWidget", "Focus Length:"), "sLensLength"},
};

constexpr int kBoxWidth = 176;

// Turns "none" into "ImageInfo/FileFormat/none.png".
QString formatPicture(const QString& suffix)
{
    return QStringLiteral("ImageInfo/FileFormat/%1.png").arg(suffix);
}

} // namespace

CFileInfoPage::CFileInfoPage(QWidget* parent) : QWidget(parent)
{
    setObjectName("fileInfoTab");
    setFixedWidth(200);
    auto* layout = new QVBoxLayout(this);
    layout->setSpacing(10);
    layout->setContentsMargins(12, 9, 7, 0);
    layout->addWidget(createHeader());
    layout->addWidget(createRows());
    // Takes up the spare height, so the header and the rows stay at the top.
    layout->addStretch();
}

QWidget* CFileInfoPage::createHeader()
{
    auto* header = new QWidget(this);
    header->setObjectName("fileNameWidget");
    header->setFixedSize(kBoxWidth, 49);
    m_pFileIcon = resources::pictureLabel(header, "fileIcon", formatPicture("none"));
    auto* row = new QHBoxLayout(header);
    row->setContentsMargins(9, 0, 4, 0);
    row->addWidget(m_pFileIcon);
    // The stretch of 1 gives the name all the width the icon leaves, and longer names are elided.
    row->addWidget(new CElidedLabel(header, "sFileNameInfo"), 1);
    return header;
}

QWidget* CFileInfoPage::createRows()
{
    auto* box = new QWidget(this);
    box->setObjectName("fileInfoBack");
    box->setFixedWidth(kBoxWidth);
    // The rows need less, 11 * 24 + 24 + 32 = 320 by their captions, so the layout spreads the
    // rest.
    box->setMinimumHeight(337);
    auto* column = new QVBoxLayout(box);
    column->setSpacing(0);
    column->setContentsMargins(3, 16, 3, 16);
    for (const SRow& row : kRows) {
        // Sets the camera's facts apart from the file's, with a gap above "Shutter Speed:".
        if (row.startsGroup)
            column->addSpacing(24);
        QLabel* caption =
            form::label(box, row.captionName, QCoreApplication::translate("AdjustmentWidget", row.caption));
        caption->setProperty("caption", true);
        caption->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
        // Of the 176 pixels, margins take 6, the caption 82 and the spacing 7, which leaves 81 for
        // the value.
        caption->setFixedSize(82, 24);
        auto* line = new QHBoxLayout;
        line->setSpacing(7);
        line->addWidget(caption);
        line->addWidget(new CElidedLabel(box, row.valueName), 1);
        column->addLayout(line);
    }
    return box;
}

void CFileInfoPage::setExifValue(const QStringList& exif, const QString& path, const QString& dimensions, int kind)
{
    showPictureFacts(*this, "CAdjustmentWidget", exif, path, dimensions, kind);
    // A merge shows the HDR sign whatever the suffix of its path. A format without a picture of
    // its own yields a null pixmap, and the next line falls back to "none".
    const QPixmap sign = resources::pixmap(formatPicture(kind == ZOR::kCmdMerge ? "HDR" : formats::suffixOf(path)));
    m_pFileIcon->setPixmap(sign.isNull() ? resources::pixmap(formatPicture("none")) : sign);
}
