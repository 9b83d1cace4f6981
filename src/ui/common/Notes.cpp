#include "ui/common/Notes.h"

#include <QCoreApplication>

#include <array>

namespace {

using enum EAnswers;

// In the order of ENote.
constexpr std::array kNotes{
    SNote{"done", Ok, QT_TRANSLATE_NOOP("Notes", "Image is saved successfully!")},
    SNote{"failed", Ok, QT_TRANSLATE_NOOP("Notes", "Failed to save the image!")},
    SNote{"wait", Ok, QT_TRANSLATE_NOOP("Notes", "Image is being processed, please wait ...")},
    SNote{"question", YesNo, QT_TRANSLATE_NOOP("Notes", "Leave the HDR module and drop the selected photos?")},
    SNote{"warning", Ok,
          QT_TRANSLATE_NOOP("Notes", "Please make sure the image sizes and image formats are the same!")},
    SNote{"info", Ok, QT_TRANSLATE_NOOP("Notes", "Same picture exists!")},
    SNote{"broken", Ok, QT_TRANSLATE_NOOP("Notes", "Image cannot be loaded!")},
    SNote{"question", YesNo, QT_TRANSLATE_NOOP("Notes", "Do you want to empty the selected photos?")},
    SNote{"info", Ok, QT_TRANSLATE_NOOP("Notes", "Please select an image to edit!")},
    SNote{"update", YesNo, QT_TRANSLATE_NOOP("Notes", "A new version is available. Update now?")},
    SNote{"question", YesNoCancel,
          QT_TRANSLATE_NOOP("Notes", "Apply your changes before leaving this page?\nNo discards them for good.")},
    SNote{"info", Ok, QT_TRANSLATE_NOOP("Notes", "Precision changed!")},
    SNote{"info", Ok, QT_TRANSLATE_NOOP("Notes", "This is already an HDR picture. Open it on the Develop page.")},
    SNote{"warning", Ok, QT_TRANSLATE_NOOP("Notes", "The token has expired!\nPlease sign in again.")},
    SNote{"question", YesNo, QT_TRANSLATE_NOOP("Notes", "Do you want to load this HDR image?")},
    SNote{"warning", Ok, QT_TRANSLATE_NOOP("Notes", "Please input the right size!")},
    SNote{"warning", Ok, QT_TRANSLATE_NOOP("Notes", "Not all photos could be aligned. Please check the result.")},
    SNote{"warning", Ok,
          QT_TRANSLATE_NOOP("Notes", "The HDR file was saved without your edits. They are still unsaved.")},
    SNote{"wait", Ok, QT_TRANSLATE_NOOP("Notes", "Shutting down, please wait ...")},
    SNote{"question", YesNoCancel,
          QT_TRANSLATE_NOOP("Notes", "The picture has been changed.\nDo you want to save it?")},
    SNote{"question", YesNoCancel,
          QT_TRANSLATE_NOOP("Notes", "Do you want to save the picture before starting a new HDR image?")},
    SNote{"question", YesNoCancel,
          QT_TRANSLATE_NOOP("Notes", "Do you want to save the picture before switching to HDR?")},
    SNote{"question", YesNoCancel,
          QT_TRANSLATE_NOOP("Notes", "Do you want to save the picture before switching to Collage?")},
    SNote{"question", YesNoCancel,
          QT_TRANSLATE_NOOP("Notes", "Do you want to save the picture before switching to Color Splash?")},
    SNote{"question", YesNoCancel,
          QT_TRANSLATE_NOOP("Notes", "Apply the HDR result before leaving? It becomes an ordinary picture, and its "
                                     "tone mapping can no longer be changed.")},
    SNote{"question", YesNoCancel,
          QT_TRANSLATE_NOOP("Notes", "Apply the developed result before leaving? It becomes an ordinary picture, and "
                                     "these settings can no longer be changed.")},
};

} // namespace

QString SNote::words() const
{
    return QCoreApplication::translate("Notes", source);
}

const SNote* findNote(int note)
{
    return note >= 0 && note < std::ssize(kNotes) ? &kNotes[note] : nullptr;
}
