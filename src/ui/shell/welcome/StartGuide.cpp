/*
 * Fills two choice boxes and a check box from the settings and writes them back by separate
 * routes. The boxes are written only on OK, while the check box is written as it is clicked, so
 * closing the dialog discards the first and keeps the second. Both boxes are stored by index,
 * which ties the stored numbers to the order of the entries.
 */
#include "ui/shell/welcome/StartGuide.h"

#include "platform/Settings.h"
#include "ui/common/PictureButton.h"
#include "ui/common/Resources.h"
#include "ui/shell/dialogs/FormParts.h"

#include <QCheckBox>
#include <QComboBox>
#include <QCoreApplication>

using namespace platform::setting;

namespace {

// Gives the texts the translation context StartGuide. The dialog's own tr() would look them up
// under CStartGuide.
struct StartGuide
{
    Q_DECLARE_TR_FUNCTIONS(StartGuide)
};

} // namespace

CStartGuide::CStartGuide(QWidget* parent)
    : CFramelessDialog(parent, "StartGuide", "guide/background.png"),
      m_pQualityBox(form::choice(this, "qualityComboBox",
                                 {StartGuide::tr("High"), StartGuide::tr("Middle"), StartGuide::tr("Low")})),
      m_pPrecisionBox(form::choice(
          this, "precisionComboBox",
          {StartGuide::tr("High Precision"), StartGuide::tr("Middle Precision"), StartGuide::tr("Low Precision")})),
      m_pCheckBox(new QCheckBox(this))
{
    setWindowTitle(StartGuide::tr("Guide"));
    setWindowIcon(resources::icon("Other/HDR Kestrine Pro icon.png"));
    m_pQualityBox->setGeometry(127, 97, 228, 28);
    m_pPrecisionBox->setGeometry(127, 144, 345, 28);
    m_pCheckBox->setObjectName("checkBox");
    resources::describe(m_pCheckBox, StartGuide::tr("Show this window at each start"));
    m_pCheckBox->setGeometry(27, 205, 15, 15);

    auto* ok = new CPictureButton(this, "okButton", StartGuide::tr("OK"),
                                  SButtonPictures::of("guide/yes", {"", "_hover", "_pressed"}));
    auto* dismiss = new CPictureButton(this, "closeButton", StartGuide::tr("Close"),
                                       {"guide/close.png", "guide/colse_hover.png", "guide/colse_pressed.png"});
    ok->move(324, 255);
    dismiss->move(414, 255);

    initValue();
    // The clicked signal comes only from the user. Setting the box in initValue does not emit it,
    // so loading the values writes nothing back.
    connect(m_pCheckBox, &QCheckBox::clicked, this,
            [](bool checked) { platform::CSettings().setValue(kShowStartGuide, checked); });
    connect(ok, &QPushButton::clicked, this, &CStartGuide::onOk);
    connect(dismiss, &QPushButton::clicked, this, &QDialog::reject);
}

void CStartGuide::initValue()
{
    const platform::CSettings settings;
    // Without a stored value the quality is index 0, the entry High.
    m_pQualityBox->setCurrentIndex(settings.value(kQuality, 0).toInt());
    m_pPrecisionBox->setCurrentIndex(settings.value(kPrecision, platform::kDefaultPrecision).toInt());
    m_pCheckBox->setChecked(settings.value(kShowStartGuide, true).toBool());
}

void CStartGuide::onOk()
{
    platform::CSettings settings;
    // High is stored as 0, Middle as 1 and Low as 2. Reordering the entries would change the
    // meaning of values already stored.
    settings.setValue(kQuality, m_pQualityBox->currentIndex());
    settings.setValue(kPrecision, m_pPrecisionBox->currentIndex());
    // Accepting comes last, so the new values have been set by the time the owner learns of the
    // result.
    accept();
}
