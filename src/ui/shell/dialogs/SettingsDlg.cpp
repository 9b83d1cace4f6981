/*
 * Builds the preferences dialog in code and carries values from the stored settings into its boxes
 * and from there to whoever listens. The constructor creates the boxes, lays them out and ends
 * with initValue, which reads the settings. OK closes the dialog and emits the chosen indices;
 * other ways out end in reject, which reads the settings again. Nothing is written here, so a
 * choice lasts only if the receiver of preferencesAccepted stores it.
 */
#include "ui/shell/dialogs/SettingsDlg.h"

#include "platform/Settings.h"
#include "ui/shell/dialogs/FormParts.h"

#include <QBoxLayout>
#include <QComboBox>
#include <QCoreApplication>
#include <QFormLayout>
#include <QLabel>
#include <QPushButton>

namespace {

struct SettingsDialog
{
    // Gives tr() the context "SettingsDialog" instead of the class name, so translations must be
    // filed under that name.
    Q_DECLARE_TR_FUNCTIONS(SettingsDialog)
};

QLabel* sectionTitle(QWidget* parent, const char* objectName, const QString& text)
{
    QLabel* title = form::label(parent, objectName, text);
    title->setProperty("sectionTitle", true);
    return title;
}

// Returns the form layout so that callers can add rows; they reach the section itself through
// parentWidget(). The explicit hide() keeps the section out of sight when the dialog is shown,
// while the boxes in it still hold their values.
QFormLayout* hiddenSection(QWidget* parent, const char* objectName)
{
    auto* section = new QWidget(parent);
    section->setObjectName(objectName);
    section->hide();
    auto* rows = new QFormLayout(section);
    rows->setContentsMargins(0, 0, 0, 9);
    rows->setLabelAlignment(Qt::AlignRight);
    return rows;
}

} // namespace

// The boxes are created before the body runs because the sections and initValue use them. The
// order of the entries is the meaning of the stored index, for example quality 1 is Middle, so a
// new entry anywhere but at the end would change what existing settings mean.
CSettingsDlg::CSettingsDlg(QWidget* parent)
    : QDialog(parent), m_pQualityBox(form::choice(
                           this, "qualityComboBox",
                           {SettingsDialog::tr("High"), SettingsDialog::tr("Middle"), SettingsDialog::tr("Low")})),
      m_pPrecisionBox(form::choice(this, "precisionComboBox",
                                   {SettingsDialog::tr("高精度(适用于打印)"), SettingsDialog::tr("较高精度(推荐)"),
                                    SettingsDialog::tr("普通精度(适用于分享图片)")})),
      m_pColorSpaceBox(
          form::choice(this, "colorSpaceComboBox",
                       {SettingsDialog::tr("sRGB"), SettingsDialog::tr("Adobe RGB"), SettingsDialog::tr("ProPhoto")})),
      m_pIntentBox(form::choice(this, "intentComboBox",
                                {SettingsDialog::tr("Perceptual"), SettingsDialog::tr("Relative Colorimetric"),
                                 SettingsDialog::tr("Saturation"), SettingsDialog::tr("Absolute Colorimetric")}))
{
    setObjectName("SettingsDialog");
    setWindowTitle(SettingsDialog::tr("Preferences"));
    setMinimumSize(320, 180);
    setMaximumSize(320, 328);

    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(15, 15, 15, 15);
    layout->setSpacing(6);
    layout->addWidget(sectionTitle(this, "label_2", SettingsDialog::tr("保存文件JPG精度")));
    layout->addWidget(m_pQualityBox);
    layout->addSpacing(8);
    layout->addWidget(sectionTitle(this, "label_9", SettingsDialog::tr("处理文件精度")));
    layout->addWidget(m_pPrecisionBox);
    layout->addWidget(createColourSection());
    layout->addWidget(createStartupSection());
    layout->addSpacing(12);
    layout->addStretch();
    layout->addLayout(createButtons());
    initValue();
}

QWidget* CSettingsDlg::createColourSection()
{
    QFormLayout* rows = hiddenSection(this, "widget_2");
    rows->addRow(sectionTitle(this, "label_3", SettingsDialog::tr("Color Management")));
    // Adding the box to the row moves it from the dialog into the section, so it is hidden along
    // with it.
    rows->addRow(form::label(this, "label_4", SettingsDialog::tr("Working Profile:")), m_pColorSpaceBox);
    rows->addRow(form::label(this, "label_5", SettingsDialog::tr("Rendering Intent:")), m_pIntentBox);
    return rows->parentWidget();
}

QWidget* CSettingsDlg::createStartupSection()
{
    QFormLayout* rows = hiddenSection(this, "widget_3");
    rows->addRow(sectionTitle(this, "label_7", SettingsDialog::tr("Interface launch")));
    rows->addRow(
        form::label(this, "label_6", SettingsDialog::tr("On Startup:")),
        form::choice(this, "startupComboBox", {SettingsDialog::tr("Show Welcome"), SettingsDialog::tr("Do Nothing")}));
    return rows->parentWidget();
}

QLayout* CSettingsDlg::createButtons()
{
    auto* row = new QHBoxLayout;
    row->setSpacing(9);
    row->addStretch();
    const auto add = [&](const char* objectName, const QString& text, void (CSettingsDlg::*slot)()) {
        auto* button = new QPushButton(text, this);
        button->setObjectName(objectName);
        button->setMinimumSize(85, 29);
        button->setFocusPolicy(Qt::NoFocus);
        // With autoDefault off, Cancel cannot become the default button, so Enter is left to OK,
        // which is made the default below.
        button->setAutoDefault(false);
        connect(button, &QPushButton::clicked, this, slot);
        row->addWidget(button);
        return button;
    };
    add("okButton", SettingsDialog::tr("确定"), &CSettingsDlg::onAccept)->setDefault(true);
    add("cancelButton", SettingsDialog::tr("取消"), &CSettingsDlg::onClose);
    row->addStretch();
    return row;
}

// A missing colour space or intent leaves its box as it stands, a missing quality selects the
// first entry, and a missing precision takes the platform's default.
void CSettingsDlg::initValue()
{
    using namespace platform::setting;
    const platform::CSettings settings;
    m_pColorSpaceBox->setCurrentIndex(settings.value(kColorSpace, m_pColorSpaceBox->currentIndex()).toInt());
    m_pIntentBox->setCurrentIndex(settings.value(kIntent, m_pIntentBox->currentIndex()).toInt());
    m_pQualityBox->setCurrentIndex(settings.value(kQuality, 0).toInt());
    m_pPrecisionBox->setCurrentIndex(settings.value(kPrecision, platform::kDefaultPrecision).toInt());
}

int CSettingsDlg::getPrecisionModeValue() const
{
    return m_pPrecisionBox->currentIndex();
}

void CSettingsDlg::onAccept()
{
    // accept() does not pass through reject(), so the boxes still hold the user's choices when
    // they are read for the signal.
    accept();
    emit preferencesAccepted(m_pColorSpaceBox->currentIndex(), m_pIntentBox->currentIndex(),
                             m_pQualityBox->currentIndex(), false, m_pPrecisionBox->currentIndex());
}

void CSettingsDlg::onClose()
{
    reject();
}

void CSettingsDlg::closeDlg()
{
    reject();
}

// Escape and the window's close button arrive here too, through QDialog. If quality 0 is stored
// and the user picks 2 and then cancels, the box is back at 0 the next time the dialog opens.
void CSettingsDlg::reject()
{
    initValue();
    QDialog::reject();
}
