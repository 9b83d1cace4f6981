/*
 * Lets the user type a new size for the picture, optionally with its proportions kept, and asks
 * the client to carry it out. The boxes show the picture as it is turned on screen, while requests
 * and history steps hold the unturned size, so sizes are transposed on the way in and out. A
 * resize or a Reset goes through resizeAndRecord, which adds a step; undo and redo go through
 * replay, which does not. Both end in finishResize, which brings the controls in line with the
 * state reached.
 */
#include "ui/pages/quick/ResizeSection.h"

#include "client/IPClient.h"
#include "ui/adjust/PanelWidgets.h"
#include "ui/common/InformationDlg.h"
#include "ui/common/PictureButton.h"
#include "ui/common/Resources.h"
#include "ui/common/ShellHost.h"
#include "ui/pages/quick/StepKind.h"
#include "ui/view/RenderViewWidget.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QRegularExpressionValidator>

#include <cmath>

namespace {

constexpr int kSmallestSide = 50;
constexpr int kLargestSide = 5000;
constexpr QSize kEditSize(61, 20);

// Both limits are included: 50 and 5000 pass, 49 and 5001 do not.
bool isAllowedSide(int pixels)
{
    return pixels >= kSmallestSide && pixels <= kLargestSide;
}

/// The side that goes with `given` in a picture whose sides measure `along` and `across` it.
qint64 otherSide(int given, int along, int across)
{
    // For 800 typed as the width of a 1200 by 900 picture this is 800 * 900 / 1200 = 600. The
    // product is formed in 64 bits because a typed number is not limited yet and could overflow an
    // int. The caller has to rule out along == 0.
    const auto product = static_cast<float>(qint64{given} * across);
    return std::llround(product / static_cast<float>(along));
}

QString resizePicture(const char* name)
{
    return QStringLiteral("FastAdjustTab/resize/%1.png").arg(name);
}

} // namespace

CResizeSection::CResizeSection(const SAdjustContext& context, const SSection& section)
    : QObject(section.body), m_context(context), m_pBody(section.body), m_pResetButton(section.reset)
{
    auto* grid = new QGridLayout;
    grid->setHorizontalSpacing(3);
    grid->setVerticalSpacing(10);
    grid->setContentsMargins(24, 0, 18, 0);
    m_pWidthEdit = addSizeRow(grid, "label_6", "width:", "resizeWidthEdit");
    m_pHeightEdit = addSizeRow(grid, "label_4", "height:", "resizeHeightEdit");
    addChain(grid);

    m_pLockBox = panel::named<QCheckBox>("resizeCheckBox", m_pBody);
    m_pLockBox->setText(panel::translated("lock zoom ratio"));
    grid->addWidget(m_pLockBox, 2, 0, 1, 3);
    auto* okButton = new CPictureButton(m_pBody, "resizeOKButton", tr("Resize"),
                                        SButtonPictures::of("FastAdjustTab/resize/btn-Ok", {"", "-hover", "-press"}));
    section.layout->addLayout(grid);
    section.layout->addSpacing(6);
    section.layout->addWidget(okButton, 0, Qt::AlignHCenter);

    // toggled is sent for changes made by code as well, which is why finishResize blocks the
    // signals of the box.
    connect(m_pLockBox, &QCheckBox::toggled, this, &CResizeSection::onSetConstrainResize);
    connect(m_pLockBox, &QCheckBox::toggled, this, &CResizeSection::onChainDisplay);
    connect(okButton, &QPushButton::clicked, this, &CResizeSection::onResizeCurrentImage);
    connect(m_pResetButton, &QPushButton::clicked, this, &CResizeSection::onResetResize);
}

QLineEdit* CResizeSection::addSizeRow(QGridLayout* grid, const char* label, const char* caption, const char* name)
{
    const QString text = panel::translated(caption);
    auto* edit = panel::named<QLineEdit>(name, m_pBody);
    edit->setAccessibleName(text);
    edit->setFixedSize(kEditSize);
    edit->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    edit->setContextMenuPolicy(Qt::NoContextMenu);
    edit->setValidator(new QRegularExpressionValidator(QRegularExpression("\\d+"), edit));
    connect(edit, &QLineEdit::textChanged, this, [this] { m_bTextChanged = true; });
    connect(edit, &QLineEdit::editingFinished, this, [this, edit] { onResizeEditingFinished(edit); });

    const int line = grid->count() / 2;
    grid->addWidget(panel::captionLabel(label, text, m_pBody), line, 0);
    grid->addWidget(edit, line, 1);
    return edit;
}

void CResizeSection::addChain(QGridLayout* grid)
{
    m_pChainLabel = resources::pictureLabel(m_pBody, "chainLabel", resizePicture("off"));
    auto* chain = new QVBoxLayout;
    chain->setSpacing(1);
    chain->addWidget(resources::pictureLabel(m_pBody, "label_13", resizePicture("up")));
    chain->addWidget(m_pChainLabel, 0, Qt::AlignRight);
    chain->addWidget(resources::pictureLabel(m_pBody, "label_12", resizePicture("down")));
    // Spans the two size rows in the third column.
    grid->addLayout(chain, 0, 2, 2, 1, Qt::AlignVCenter);
}

// The size in m_state becomes invalid, which makes the next resize take a new base for Reset. The
// text in the boxes stays.
void CResizeSection::resetInterface()
{
    m_state = {};
    m_bTextChanged = false;
    m_pResetButton->setEnabled(false);
}

void CResizeSection::startFromWorkingSize()
{
    resetInterface();
    initResizeEditValue();
}

void CResizeSection::initResizeEditValue()
{
    m_editsQuarterTurned = isQuarterTurned();
    // A working picture of 1200 by 800 turned by 90 degrees is shown as 800 wide and 1200 high.
    const QSize shown = m_editsQuarterTurned ? workingSize().transposed() : workingSize();
    setSide(m_pWidthEdit, shown.width());
    setSide(m_pHeightEdit, shown.height());
}

void CResizeSection::followRotation()
{
    // Stores the new orientation and compares it with the old one. Going from 0 to 90 degrees
    // swaps the boxes; going from 90 to 270 does not, since width and height stay where they are.
    if (std::exchange(m_editsQuarterTurned, isQuarterTurned()) == isQuarterTurned())
        return;
    const QString width = m_pWidthEdit->text();
    m_pWidthEdit->setText(m_pHeightEdit->text());
    m_pHeightEdit->setText(width);
    // setText has raised the flag, but a swap is not something the user typed.
    m_bTextChanged = false;
}

void CResizeSection::onSetConstrainResize(bool keep)
{
    // Losing the focus ends an edit in progress, so a number just typed is dealt with before the
    // boxes are read below.
    m_pWidthEdit->clearFocus();
    m_pHeightEdit->clearFocus();
    // The larger side is kept and the other follows it. With a working size of 1200 by 800 and the
    // boxes at 600 and 500, the height becomes 400. If both are equal, the height is kept.
    if (keep)
        deriveOtherSide(m_pWidthEdit->text().toInt() > m_pHeightEdit->text().toInt() ? m_pWidthEdit : m_pHeightEdit);
}

void CResizeSection::onChainDisplay(bool on)
{
    m_pChainLabel->setPixmap(resources::pixmap(resizePicture(on ? "on" : "off")));
}

void CResizeSection::onResizeEditingFinished(QLineEdit* edit)
{
    // editingFinished also comes when a box loses the focus unchanged, and again from the
    // clearFocus below. Taking the flag down here lets only the first call after a change go on.
    if (!std::exchange(m_bTextChanged, false))
        return;
    edit->clearFocus();
    if (m_pLockBox->isChecked())
        deriveOtherSide(edit);
}

void CResizeSection::deriveOtherSide(const QLineEdit* given)
{
    const QSize shown = m_editsQuarterTurned ? workingSize().transposed() : workingSize();
    // Without a picture there are no proportions, and otherSide would divide by zero.
    if (shown.isEmpty())
        return;
    if (given == m_pWidthEdit)
        setSide(m_pHeightEdit, otherSide(given->text().toInt(), shown.width(), shown.height()));
    else
        setSide(m_pWidthEdit, otherSide(given->text().toInt(), shown.height(), shown.width()));
}

void CResizeSection::onResizeCurrentImage()
{
    // The boxes have to match the present orientation before the ratio is applied and they are
    // read.
    followRotation();
    onSetConstrainResize(m_pLockBox->isChecked());
    // toInt gives 0 for an empty box or a number too large for an int, and the range check below
    // refuses that.
    const QSize asked(m_pWidthEdit->text().toInt(), m_pHeightEdit->text().toInt());
    if (!isAllowedSide(asked.width()) || !isAllowedSide(asked.height())) {
        CInformationDlg::ask(m_pBody->window(), kNoteWrongSize);
        return;
    }
    // Only the first resize sets the base. After going from 1200 by 800 to 600 by 400 and then 300
    // by 200, Reset still asks for 1200 by 800. The state gets the size too, so that undoing the
    // first resize has one to return to.
    if (!m_state.size.isValid()) {
        m_resizeBase = workingSize();
        m_state.size = m_resizeBase;
    }
    resizeAndRecord({m_editsQuarterTurned ? asked.transposed() : asked, m_pLockBox->isChecked(), true});
}

// The button is enabled only while a resize is in force, so the base has been set by then. The
// reset is a step of its own and can be undone.
void CResizeSection::onResetResize()
{
    resizeAndRecord({m_resizeBase, m_pLockBox->isChecked(), false});
}

void CResizeSection::resizeAndRecord(const SState& after)
{
    // A refused request leaves the history and the controls as they were.
    if (!requestResize(after.size))
        return;
    emit resized();
    // m_state is copied here as the state to go back to, so this has to come before finishResize
    // overwrites it.
    m_context.history.add(
        {[this, before = m_state] { replay(before); }, [this, after] { replay(after); }, kStepResize});
    finishResize(after);
}

bool CResizeSection::requestResize(QSize size)
{
    const CRenderViewWidget& view = m_context.view;
    const QList<double> region{0,
                               0,
                               static_cast<double>(size.width()),
                               static_cast<double>(size.height()),
                               static_cast<double>(view.width()),
                               static_cast<double>(view.height()),
                               0};
    // The client knows the crop in force; where there is none, that is the whole picture.
    const bool fromCrop = true;
    return g_pClient->doResizeImage(fromCrop, size.width(), size.height(), region, ZOR::kCmdResize);
}

void CResizeSection::replay(const SState& state)
{
    if (requestResize(state.size))
        finishResize(state);
}

// Only a request that was taken has an answer to end the wait.
void CResizeSection::finishResize(const SState& state)
{
    m_state = state;
    m_context.view.showSize(0, state.size.width(), state.size.height(), 0, 1.0);
    initResizeEditValue();
    {
        // Otherwise restoring the check mark would run onSetConstrainResize and could alter the
        // sides just filled in. The chain picture misses the signal too and is set separately
        // below.
        const QSignalBlocker keepSides(m_pLockBox);
        m_pLockBox->setChecked(state.ratioLocked);
    }
    onChainDisplay(state.ratioLocked);
    m_pResetButton->setEnabled(state.resized);
    m_context.host.showWaitMsg(ZOR::kCmdResize);
    m_context.markChanged();
}

QSize CResizeSection::workingSize() const
{
    return {m_context.view.m_iImgWidth, m_context.view.m_iImgHeight};
}

bool CResizeSection::isQuarterTurned() const
{
    // True for 90, 270 and -90, false for 0 and 180.
    return m_context.view.m_iRotateAngle % 180 != 0;
}

// The flag is cleared after setText, which raises it, so that a number set by code does not count
// as typed.
void CResizeSection::setSide(QLineEdit* edit, qint64 pixels)
{
    edit->setText(QString::number(pixels));
    m_bTextChanged = false;
}
