/*
 * Hands the picture to the codec's writer and turns its result into one bool, which picks the note
 * and is then returned.
 */
#include "ui/common/SaveWithNote.h"

#include "codec/PictureWriter.h"
#include "ui/common/InformationDlg.h"

bool saveWithNote(QWidget* parent, const QImage& picture, const QString& path, int quality)
{
    const bool written = bool(codec::writePicture(picture, path, {.quality = quality}));
    CInformationDlg::ask(parent, written ? kNoteSaved : kNoteSaveFailed);
    return written;
}
