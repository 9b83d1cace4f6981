/*
 * Asks where to save a picture and returns a path with a suffix that can be written.
 * `askForSaveTarget` loops: the dialog gives a name and a filter, `saveTargetOf` makes the final
 * path of them, and `mayOverwrite` asks if that path is taken. A No leads back to the dialog with
 * the same name and filter; cancelling the dialog ends the loop with no target.
 */
#include "ui/common/SaveFileDialog.h"

#include "codec/PictureFile.h"
#include "platform/Settings.h"
#include "ui/common/ElidedLabel.h"
#include "ui/common/FileDialog.h"
#include "ui/common/PictureFormats.h"
#include "ui/common/SlowDisk.h"

#include <QApplication>
#include <QFileDialog>
#include <QMessageBox>
#include <QRegularExpression>

namespace {

// Counts from 0 in the longer list of `filtersOf`: JPEG 0, BMP 1, PNG 2, TIFF 3, 16-bit TIFF 4,
// HDR 5. Translations have to keep this order. The 8-bit list ends at 3, so it can never match.
constexpr int kTiff16BitFilter = 4;
constexpr int kNameWidth = 400;

QStringList filtersOf(ESaveFormats formats)
{
    const QString filters =
        formats == ESaveFormats::EightBit
            ? QCoreApplication::translate("CMainWindow",
                                          "JPEG File (*.jpg);;Windows Bitmap File (*.bmp);;Portable Network Graphics "
                                          "File (*.png);;Tagged Image File Format (*.tif)")
            : QCoreApplication::translate("CMainWindow",
                                          "JPEG File (*.jpg);;Windows Bitmap File (*.bmp);;Portable Network Graphics "
                                          "File (*.png);;Tagged Image File Format (*.tif);;Tiff File 16-bit "
                                          "(*.tif);;HDR File (*.hdr)");
    return filters.split(";;");
}

bool hasWritableSuffix(const QString& name, ESaveFormats formats)
{
    const QString suffix = formats::suffixOf(name);
    return QStringList{"JPG", "JPEG", "BMP", "PNG", "TIF", "TIFF"}.contains(suffix) ||
           (formats == ESaveFormats::All && suffix == "HDR");
}

QString suffixOfFilter(const QString& filter)
{
    // Takes the first pattern: "JPEG File (*.jpg)" gives ".jpg".
    const QString suffix = QRegularExpression(R"(\*(\.\w+))").match(filter).captured(1);
    return suffix.isEmpty() ? ".jpg" : suffix;
}

QString overwriteQuestion(const QString& path, QSize written)
{
    const QString name = shortenedName(QFileInfo(path).fileName(), QFontMetrics(QApplication::font()), kNameWidth);
    // Without an answer the old size counts as 0 x 0, which leads to the plain question.
    const cv::Size old = slow_disk::ask([path] { return codec::pictureSizeOf(path); }).value_or(cv::Size());
    // Compares pixel counts, in 64 bits because 60000 x 40000 is already too much for an `int`. An
    // old 6000 x 4000 against a new 3000 x 2000 is 24 million against 6 million, so the loss is
    // pointed out.
    if (qint64{old.width} * old.height <= qint64{written.width()} * written.height())
        return QCoreApplication::translate("CMainWindow", "%1 already exists.\nDo you want to replace it?").arg(name);
    const auto pixels = [](int width, int height) { return QString("%1 x %2").arg(width).arg(height); };
    // One `arg` call fills all three places in a single pass, so a "%2" within the file name stays
    // as it is.
    return QCoreApplication::translate("CMainWindow", "%1 already exists, with %2 pixels.\n"
                                                      "Do you want to replace it with a smaller picture of %3?")
        .arg(name, pixels(old.width, old.height), pixels(written.width(), written.height()));
}

bool mayOverwrite(QWidget* parent, const QString& caption, const QString& path, QSize written)
{
    QMessageBox box(QMessageBox::NoIcon, caption, overwriteQuestion(path, written), QMessageBox::Yes | QMessageBox::No,
                    parent);
    // The text holds a file name, which must not be read as markup.
    box.setTextFormat(Qt::PlainText);
    box.setDefaultButton(QMessageBox::No);
    return box.exec() == QMessageBox::Yes;
}

} // namespace

SSaveTarget saveTargetOf(const QString& name, const QString& filter, ESaveFormats formats)
{
    // A writable suffix in the name wins over the filter: "a.png" stays, whatever is chosen.
    // "a.v2" with the JPEG filter becomes "a.v2.jpg", and so does "a.hdr" become "a.hdr.jpg" when
    // only 8-bit formats are offered.
    const QString path = hasWritableSuffix(name, formats) ? name : name + suffixOfFilter(filter);
    const bool isTiff = formats::suffixOf(path).startsWith("TIF");
    // Both must hold: "a.jpg" under the 16-bit filter is still a JPEG.
    return {path, filter, isTiff && filtersOf(formats).indexOf(filter) == kTiff16BitFilter};
}

std::optional<SSaveTarget> askForSaveTarget(QWidget* parent, ESaveFormats formats,
                                            const std::function<QSize()>& writtenSize)
{
    const QString caption = QCoreApplication::translate("CMainWindow", "Save File");
    const QStringList filters = filtersOf(formats);
    QString name = startFolder(platform::setting::kLastSavePath) + "/untitled";
    qsizetype filter = 0;
    while (true) {
        const QFileInfo proposed(name);
        const FileDialogPtr dialog = makeFileDialog(parent, caption, proposed.path(), proposed.fileName());
        dialog->setAcceptMode(QFileDialog::AcceptSave);
        // The dialog's own check would see the name before its suffix is added, so the question is
        // asked below for the final path.
        dialog->setOption(QFileDialog::DontConfirmOverwrite);
        setNameFilters(*dialog, filters);
        dialog->selectNameFilter(dialog->nameFilters().at(filter));
        if (dialog->exec() != QDialog::Accepted)
            return std::nullopt;
        name = dialog->selectedFiles().constFirst();
        // The index carries the choice from the dialog's wording of the filters to the entries of
        // `filters`, so both lists need the same order. An unknown filter counts as the first,
        // JPEG.
        filter = std::max(qsizetype(0), dialog->nameFilters().indexOf(dialog->selectedNameFilter()));
        const SSaveTarget target = saveTargetOf(name, filters[filter], formats);
        const auto exists = slow_disk::ask([path = target.path] { return QFileInfo::exists(path); });
        // If the disk gives no answer, the file is taken to exist, so the user is asked rather
        // than a file replaced unseen. `writtenSize` is called only when the question comes up.
        if (exists.value_or(true) && !mayOverwrite(parent, caption, target.path, writtenSize()))
            continue;
        // Reached only with an accepted target, so a cancelled dialog leaves the remembered folder
        // alone.
        platform::CSettings().setValue(platform::setting::kLastSavePath, QFileInfo(target.path).path());
        return target;
    }
}
