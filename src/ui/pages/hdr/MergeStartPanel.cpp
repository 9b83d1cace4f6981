/*
 * Shows one of two faces on the same backdrop: the start button with its options, or a note with a
 * progress bar below. showMerging switches between them and sets the progress back to zero. During
 * a merge, showProgress turns the separate percentages of the stages into one value for the bar,
 * which only moves forward until the next switch.
 */
#include "ui/pages/hdr/MergeStartPanel.h"

#include "engine/Log.h"
#include "ui/adjust/PanelWidgets.h"
#include "ui/common/PictureButton.h"
#include "ui/common/Resources.h"
#include "ui/common/Theme.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QLabel>
#include <QProgressBar>

#include <algorithm>

namespace {

/// The stretch of the progress bar that one stage of the merge fills.
struct SStage
{
    int channel;
    int start;
    int length;

    // Halfway through the merge stage, which starts at 40 and is 20 long, this gives 40 + 50 * 20
    // / 100 = 50.
    int at(int percent) const { return start + percent * length / 100; }
};

// The stages join end to end from 0 to 100: reading to 30, alignment to 40, merging to 60, tone
// mapping to 100. A change to one length has to be carried into the starts that follow. Reading
// stands apart because it can also be reported photo by photo.
constexpr SStage kReading{ZOR::kImportChannel, 0, 30};
constexpr std::array kLaterStages{
    SStage{ZOR::kAlignmentChannel, 30, 10},
    SStage{ZOR::kMergeChannel, 40, 20},
    SStage{ZOR::kToneMappingChannel, 60, 40},
};
// A message on this channel fills the bar, whatever its percentage.
constexpr int kFinishedChannel = 10;
/// In place of a percentage.
constexpr int kOnePhotoRead = -1;

// Supplies the context under which the words of this panel are translated.
struct MergeHdrWidget
{
    Q_DECLARE_TR_FUNCTIONS(MergeHdrWidget)
};

} // namespace

// createOption uses m_pBack as the parent, so the class has to declare m_pBack before the two
// check boxes: members are initialized in the order of their declaration.
CMergeStartPanel::CMergeStartPanel(QWidget* parent)
    : QWidget(parent), m_pBack(resources::pictureLabel(this, "startMergeBack", "mergeHdr/startMergeBg.png")),
      m_pStartButton(new CPictureButton(
          m_pBack, "startMergeHDRPushButton", MergeHdrWidget::tr("Start"),
          SButtonPictures::of("mergeHdr/startMerge", {"Normal", "Hover", "Pressed", "Pressed", "Disabled"}))),
      m_pAlignCheckBox(createOption("alignCheckBox", MergeHdrWidget::tr("Align"), "mergeHdr/align.png", 130)),
      m_pRemoveGhostCheckBox(
          createOption("removGhostCheckBox", MergeHdrWidget::tr("Remove ghosts"), "mergeHdr/removeGhost.png", 215))
{
    m_pStartButton->move(20, 10);
    m_pMergingNote = createMergingNote();
    m_pAlignCheckBox->setChecked(true);
    m_pProgressStrip = createProgressStrip();
    connect(m_pStartButton, &QPushButton::clicked, this, &CMergeStartPanel::startClicked);

    auto* column = new QVBoxLayout(this);
    column->setContentsMargins(0, 9, 0, 16);
    column->setSpacing(10);
    column->addWidget(m_pBack, 0, Qt::AlignHCenter);
    column->addWidget(m_pProgressStrip, 0, Qt::AlignHCenter);
    // Comes last because it touches the note, the strip and the bar, which must all exist by then.
    showMerging(false);
}

QCheckBox* CMergeStartPanel::createOption(const char* name, const QString& words, const QString& picture, int left)
{
    auto* option = panel::named<QCheckBox>(name, m_pBack);
    resources::describe(option, words);
    option->setIcon(resources::icon(picture));
    // The icon gets the picture's own size in logical pixels, so that it is not scaled down to the
    // style's default.
    option->setIconSize(resources::pixmap(picture).deviceIndependentSize().toSize());
    option->setFocusPolicy(Qt::NoFocus);
    option->move(left, 42);
    return option;
}

QWidget* CMergeStartPanel::createMergingNote()
{
    auto* note = new QWidget(m_pBack);
    note->setGeometry(0, 20, m_pBack->width(), 38);
    auto* words = new QLabel(MergeHdrWidget::tr("Merging the photos ..."), note);
    words->setObjectName("mergingLabel");
    words->setFont(theme::font(14, QFont::DemiBold));

    auto* row = new QHBoxLayout(note);
    row->setContentsMargins({});
    row->setSpacing(9);
    // This stretch and the one at the end share the spare width and keep the sign and the words in
    // the middle.
    row->addStretch();
    row->addWidget(resources::pictureLabel(note, "mergingSign", "mergeHdr/merging.png"));
    row->addWidget(words);
    row->addStretch();
    return note;
}

QWidget* CMergeStartPanel::createProgressStrip()
{
    QLabel* strip = resources::pictureLabel(this, "processwidget", "mergeHdr/processBar_bk.png");
    // Otherwise the start panel would jump when the strip appears.
    QSizePolicy policy = strip->sizePolicy();
    policy.setRetainSizeWhenHidden(true);
    strip->setSizePolicy(policy);

    // Sets the member as well as building the strip that is returned; showMerging and showProgress
    // need the bar.
    m_pProgressBar = panel::named<QProgressBar>("loadPhotoProgressBar", strip);
    m_pProgressBar->setTextVisible(false);
    m_pProgressBar->setGeometry(strip->rect().marginsRemoved({5, 4, 5, 4}));
    return strip;
}

bool CMergeStartPanel::aligns() const
{
    return m_pAlignCheckBox->isChecked();
}

bool CMergeStartPanel::removesGhosts() const
{
    return m_pRemoveGhostCheckBox->isChecked();
}

void CMergeStartPanel::setStartEnabled(bool enabled)
{
    m_pStartButton->setEnabled(enabled);
}

void CMergeStartPanel::showMerging(bool merging)
{
    m_pBack->setPixmap(resources::pixmap(merging ? "mergeHdr/isMerging.png" : "mergeHdr/startMergeBg.png"));
    resources::describe(m_pBack, merging ? QString() : MergeHdrWidget::tr("Merge to HDR"));
    m_pMergingNote->setVisible(merging);
    m_pStartButton->setHidden(merging);
    m_pAlignCheckBox->setHidden(merging);
    m_pRemoveGhostCheckBox->setHidden(merging);
    m_pProgressStrip->setVisible(merging);
    // Both values go back together. showProgress never lowers the bar, so without this a second
    // merge would begin with the bar where the first one left it.
    m_pProgressBar->setValue(0);
    m_iLoadProgressValue = 0;
}

void CMergeStartPanel::showProgress(int channel, int percent, int photoCount)
{
    const auto stage = std::ranges::find(kLaterStages, channel, &SStage::channel);
    int value = 0;
    if (channel == kReading.channel) {
        // A report of one photo adds an equal share of the stage: with 4 photos, 30 / 4 is 7, and
        // the bar goes 7, 14, 21, 28. Rounding down keeps the sum within the stage. photoCount
        // must not be zero for such a report. A plain percentage of 50 gives 15.
        value = percent == kOnePhotoRead ? m_iLoadProgressValue + kReading.length / photoCount : kReading.at(percent);
        // Remembered apart from the bar, so that the next photo adds to the progress of reading
        // alone.
        m_iLoadProgressValue = value;
    } else if (channel == kFinishedChannel) {
        value = m_pProgressBar->maximum();
    } else if (stage != kLaterStages.end() && percent > 0) {
        value = stage->at(percent);
    }
    // Never moves the bar back. An unknown channel, or a later stage at 0 percent, leaves value at
    // 0 and so changes nothing.
    m_pProgressBar->setValue(std::max(value, m_pProgressBar->value()));
}
