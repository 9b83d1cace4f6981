/*
 * Offers files or a folder to open and leaves the choice in public fields for the owner to read
 * after the dialog has closed. Both open commands ask, remember the place for next time, fill the
 * fields and accept; a cancelled question changes nothing. The precision box is loaded at
 * construction, but storing it takes a call from the owner. Mouse movement over the controls is
 * kept from dragging the window.
 */
#include "ui/shell/welcome/StartupLayout.h"

#include "platform/Settings.h"
#include "ui/common/FileDialog.h"
#include "ui/common/PictureButton.h"
#include "ui/common/PictureFormats.h"
#include "ui/common/Resources.h"
#include "ui/shell/dialogs/FormParts.h"
#include "ui/shell/dialogs/WebLinks.h"

#include <QCheckBox>
#include <QComboBox>
#include <QCoreApplication>
#include <QMouseEvent>

using namespace platform::setting;

namespace {

// Gives the precision entries the translation context StartupLayout. The button texts use the
// dialog's own tr() and so belong to CStartupLayout.
struct StartupLayout
{
    Q_DECLARE_TR_FUNCTIONS(StartupLayout)
};

constexpr QRect kPrecisionArea(344, 195, 188, 22);
// Made from two corners, both included, so it covers x 214 to 460 and y 70 to 168, around the four
// open buttons. The area above is given by position and size instead.
constexpr QRect kOpenArea(QPoint(214, 70), QPoint(460, 168));

} // namespace

CStartupLayout::CStartupLayout(QWidget* parent)
    : CFramelessDialog(parent, "StartupLayout", "startup/startup_brackground.png"), m_pCheckBox(new QCheckBox(this)),
      m_pPrecisionBox(form::choice(this, "precisionComboBox",
                                   {StartupLayout::tr("higher precision"), StartupLayout::tr("middle precision"),
                                    StartupLayout::tr("lower percision")}))
{
    setWindowIcon(resources::icon("Other/HDR Kestrine Pro icon.png"));
    m_pPrecisionBox->setGeometry(kPrecisionArea);
    m_pCheckBox->setObjectName("checkBox");
    m_pCheckBox->setGeometry(20, 10, 31, 18);
    m_pCheckBox->setEnabled(false);
    m_pCheckBox->hide();
    connect(m_pCheckBox, &QCheckBox::clicked, this, &CStartupLayout::onCheckBox);

    // The slot's type is left open because members of this class, a member of QDialog and
    // weblinks::openHomePage are all passed in.
    const auto add = [this](const char* name, const QString& words, const QPoint& position, const QString& stem,
                            const QStringList& suffixes, auto slot) {
        auto* button = new CPictureButton(this, name, words, SButtonPictures::of("startup/" + stem, suffixes));
        button->move(position);
        connect(button, &QPushButton::clicked, this, slot);
        return button;
    };
    const QStringList iconStates{"", "_hover", "_pressed"};
    const QStringList captionStates{"", "_hover", "_presse"};
    const QString files = tr("Open File");
    const QString folder = tr("Open Folder");
    // Each open command has an icon button and a caption button with the same slot. Only the icon
    // button is kept in a field, because the slot disables it while asking.
    m_pOpenFilesButton =
        add("openImageButton", files, {214, 70}, "openfileBtn", iconStates, &CStartupLayout::onNewImage);
    add("openImageButton2", files, {257, 70}, "opendirtxt", captionStates, &CStartupLayout::onNewImage);
    m_pOpenFolderButton =
        add("openImagesButton", folder, {214, 127}, "opendirBtn", iconStates, &CStartupLayout::onOpenImages);
    add("openImagesButton2", folder, {257, 127}, "openfiletxt", captionStates, &CStartupLayout::onOpenImages);
    add("luntanPushButton", tr("Home page"), {68, 231}, "luntan", {"", "2"}, &weblinks::openHomePage);
    // Close accepts as well, and leaves m_bSelectedFiles true with an empty list. The owner
    // therefore has to look at the fields, not only at the result, to know whether something was
    // chosen.
    add("pushButton", tr("Close"), {520, 6}, "close", {"_default", "_hover", "_pressed"}, &QDialog::accept);

    // On the first run the key does not exist, and onCheckBox stores the unchecked state, false.
    // From then on the stored value is shown.
    if (const platform::CSettings settings; settings.contains(kShowStartup))
        m_pCheckBox->setChecked(settings.value(kShowStartup).toBool());
    else
        onCheckBox();
    getPrecisionValue();
}

void CStartupLayout::getPrecisionValue()
{
    // The stored number is the index of the entry, so 0 is the higher precision and 2 the lowest.
    m_pPrecisionBox->setCurrentIndex(platform::CSettings().value(kPrecision, platform::kDefaultPrecision).toInt());
}

void CStartupLayout::setPrecisionValue()
{
    platform::CSettings().setValue(kPrecision, m_pPrecisionBox->currentIndex());
}

void CStartupLayout::onCheckBox()
{
    platform::CSettings().setValue(kShowStartup, m_pCheckBox->isChecked());
}

void CStartupLayout::onNewImage()
{
    m_pOpenFilesButton->setEnabled(false);
    const QStringList files =
        askForFiles(this, tr("Open File"), startFolder(kLastOpenPath), formats::dialogFilter(true));
    // Enabled again before the result is tested, so the button also works after a cancel.
    m_pOpenFilesButton->setEnabled(true);
    if (files.isEmpty())
        return;
    platform::CSettings settings;
    // The first file's path is kept under the key that startFolder reads above, so the next
    // question can begin there.
    settings.setValue(kLastOpenPath, files.first());
    settings.setValue(kRecentlyFileFlag, false);
    // The fields must be filled before accept, since the owner reads them once the dialog has
    // ended.
    m_bSelectedFiles = true;
    m_lstSelectedFiles = files;
    accept();
}

void CStartupLayout::onOpenImages()
{
    m_pOpenFolderButton->setEnabled(false);
    const QString folder = askForFolder(this, tr("Open Folder"), startFolder(kLastOpenDir));
    m_pOpenFolderButton->setEnabled(true);
    if (folder.isEmpty())
        return;
    platform::CSettings settings;
    // Folders have their own key, so opening files elsewhere does not move the starting place of
    // this question. The flag below is true for a folder and false for files.
    settings.setValue(kLastOpenDir, folder);
    settings.setValue(kRecentlyFileFlag, true);
    m_bSelectedFiles = false;
    m_sSelectedDir = folder;
    accept();
}

void CStartupLayout::mouseMoveEvent(QMouseEvent* event)
{
    const QPoint position = event->position().toPoint();
    // The adjustment adds one pixel at the right and bottom, so the precision area reaches x 532
    // and y 217. Moving over either area ends a drag; elsewhere the base class handles the
    // movement.
    if (kPrecisionArea.adjusted(0, 0, 1, 1).contains(position) || kOpenArea.contains(position))
        endDrag();
    else
        CFramelessDialog::mouseMoveEvent(event);
}
