#include "ui/shell/dialogs/PictureFacts.h"

#include "client/ClientTypes.h"
#include "ui/common/PictureFormats.h"
#include "ui/common/SlowDisk.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QLabel>
#include <QTextDocument>

namespace {

enum EExifField { kIso, kExposureTime, kAperture, kFocalLength, kCamera, kDate };

constexpr STextLimit kDateLimit{13, 10};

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
    const auto hundredths = static_cast<int>(static_cast<float>(bytes.value_or(0)) / (1024.0F * 1024.0F) * 100.0F);
    return hundredths == 0 ? QString() : QString::number(hundredths / 100.0) + 'M';
}

/// "2012:05:01 10:20:30" as "2012/05/01 10:20:30".
QString readableDate(const QString& exifDate)
{
    const QString day = exifDate.section(u' ', 0, 0).replace(u':', u'/');
    return exifDate.contains(u' ') ? day + ' ' + exifDate.section(u' ', -1) : day;
}

QString shortened(const QString& text, qsizetype length, STextLimit rule)
{
    return length >= rule.limit ? text.left(rule.kept) + "..." : text;
}

QString shortened(const QString& text, STextLimit rule)
{
    return shortened(text, text.size(), rule);
}

/// A tool tip has no plain-text mode, and a file may be named like markup.
QString plainToolTip(const QString& text)
{
    return Qt::mightBeRichText(text) ? Qt::convertFromPlainText(text) : text;
}

} // namespace

void showPictureFacts(QWidget& display, const SFactStyle& style, const QStringList& exif, const QString& path,
                      const QString& dimensions, int kind)
{
    const auto translated = [&](const char* text) { return QCoreApplication::translate(style.context, text); };
    const auto show = [&](const char* labelName, const QString& text, const QString& whole = {}) {
        if (auto* label = display.findChild<QLabel*>(labelName)) {
            label->setText(text.isEmpty() ? translated("N/A") : text);
            label->setToolTip(plainToolTip(whole));
        }
    };
    const auto showValue = [&](const char* labelName, const QString& text) {
        show(labelName, shortened(text, style.other), text);
    };

    if (kind == ZOR::kCmdMerge) {
        showPictureFacts(display, style, {}, {}, {}, ZOR::kCmdImport);
        show("sFileNameInfo", translated("New HDR Image"));
        show("sFileType", translated("HDR"));
        return;
    }

    const QFileInfo file(path);
    const QString folder = path.isEmpty() ? QString() : file.absolutePath();
    show("sFileNameInfo", shortened(file.baseName(), style.name), file.baseName());
    show("sWhere", shortened(folder, folder.toLocal8Bit().size(), style.other), folder);
    show("sFileType", fileTypeOf(path));
    show("sSize", fileSizeOf(file));
    showValue("sDimensions", dimensions);

    const QString date = readableDate(exif.value(kDate));
    const QString iso = exif.value(kIso);
    show("sCreated", shortened(date, kDateLimit), date);
    show("sIsospeed", iso.isEmpty() ? iso : "ISO" + shortened(iso, style.other), iso);
    show("sAperture", shortened(exif.value(kAperture), style.other).replace(u'F', "f/"), exif.value(kAperture));
    showValue("sShutter", exif.value(kExposureTime));
    showValue("sLensLength", exif.value(kFocalLength));
    showValue("sCameraFactory", exif.value(kCamera).section(u',', 0, 0));
    showValue("sCamera", exif.value(kCamera).section(u',', -1));
}
