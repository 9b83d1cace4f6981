/*
 * Fills a display's labels with facts drawn from the path, the file on disk and the EXIF strings.
 * showPictureFacts finds each label by name through its `show` lambda, and the helpers above it
 * turn raw values into short text. An unknown value travels as an empty string until `show` words
 * it as a translated N/A.
 */
#include "ui/shell/dialogs/PictureFacts.h"

#include "client/ClientTypes.h"
#include "ui/common/ElidedLabel.h"
#include "ui/common/PictureFormats.h"
#include "ui/common/SlowDisk.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QLabel>

namespace {

// Positions in the `exif` list, so they must follow the order in which callers fill it.
// QStringList::value gives an empty string past the end, so a short or empty list is allowed.
enum EExifField { kIso, kExposureTime, kAperture, kFocalLength, kCamera, kDate };

QString fileTypeOf(const QString& path)
{
    if (formats::suffixOf(path).isEmpty())
        return {};
    const formats::EKind kind = formats::kindOf(path);
    if (kind == formats::EKind::Ordinary)
        return "LDR";
    return kind == formats::EKind::Hdr ? "HDR" : "RAW";
}

/// In hundredths of a megabyte, rounded down; empty below that.
QString fileSizeOf(const QFileInfo& file)
{
    if (file.filePath().isEmpty())
        return {};
    const auto bytes = slow_disk::ask([path = file.filePath()] { return QFileInfo(path).size(); });
    // 3,500,000 bytes give 333.79, cut to 333 and shown as "3.33M"; 5,000 bytes give 0 and so an
    // empty string. A disk that yields no size counts as 0 bytes.
    const auto hundredths = static_cast<int>(static_cast<float>(bytes.value_or(0)) / (1024.0F * 1024.0F) * 100.0F);
    return hundredths == 0 ? QString() : QString::number(hundredths / 100.0) + 'M';
}

/// "2012:05:01 10:20:30" as "2012/05/01 10:20:30".
QString readableDate(const QString& exifDate)
{
    // Only the day has its colons replaced, so the time keeps its own.
    const QString day = exifDate.section(u' ', 0, 0).replace(u':', u'/');
    return exifDate.contains(u' ') ? day + ' ' + exifDate.section(u' ', -1) : day;
}

} // namespace

void showPictureFacts(QWidget& display, const char* context, const QStringList& exif, const QString& path,
                      const QString& dimensions, int kind)
{
    const auto translated = [&](const char* text) { return QCoreApplication::translate(context, text); };
    const auto show = [&](const char* labelName, const QString& text, const QString& toolTip = {}) {
        if (auto* label = display.findChild<QLabel*>(labelName)) {
            label->setText(text.isEmpty() ? translated("N/A") : text);
            label->setToolTip(plainToolTip(toolTip));
        }
    };
    const auto showValue = [&](const char* labelName, const QString& text) { show(labelName, text, text); };

    // The inner call has no facts and another kind, so it sets the labels to N/A and goes no
    // deeper; the two that are known are then overwritten.
    if (kind == ZOR::kCmdMerge) {
        showPictureFacts(display, context, {}, {}, {}, ZOR::kCmdImport);
        show("sFileNameInfo", translated("New HDR Image"));
        show("sFileType", translated("HDR"));
        return;
    }

    const QFileInfo file(path);
    showValue("sFileNameInfo", file.fileName());
    showValue("sWhere", path.isEmpty() ? QString() : file.absolutePath());
    show("sFileType", fileTypeOf(path));
    show("sSize", fileSizeOf(file));
    showValue("sDimensions", dimensions);

    const QString iso = exif.value(kIso);
    const QString aperture = exif.value(kAperture);
    showValue("sCreated", readableDate(exif.value(kDate)));
    // Without the test an unknown ISO would read "ISO" instead of N/A.
    show("sIsospeed", iso.isEmpty() ? iso : "ISO" + iso, iso);
    show("sAperture", QString(aperture).replace(u'F', "f/"), aperture);
    showValue("sShutter", exif.value(kExposureTime).replace("sec", translated("sec")));
    showValue("sLensLength", exif.value(kFocalLength));
    showValue("sCameraFactory", exif.value(kCamera).section(u',', 0, 0));
    // Without a comma both camera labels show the whole string.
    showValue("sCamera", exif.value(kCamera).section(u',', -1));
}
