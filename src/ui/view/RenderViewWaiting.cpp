// What the view shows while the user waits, and the workers' reports.

#include "ui/view/RenderViewWidget.h"

#include "client/ClientTypes.h"
#include "engine/Log.h"
#include "ui/common/ShellHost.h"
#include "ui/view/MergePage.h"

#include <QPainter>

namespace {

// Codes that have a text and no channel of the client's.
constexpr int kCodeSaving = 6;
constexpr int kCodeWaiting = 7;
constexpr int kCodeToneMappingAgain = 8;

// Each stage starts at its own threshold, so 35 still reads as decoding and 36 as demasking. A
// message that is not a number arrives as 0 and gives the loading text.
QString loadingText(int percent)
{
    if (percent >= 81)
        return CRenderViewWidget::tr("Convert image ...");
    if (percent >= 36)
        return CRenderViewWidget::tr("Demasking image ...");
    return percent >= 11 ? CRenderViewWidget::tr("Decodeing image ...") : CRenderViewWidget::tr("Loading image ...");
}

} // namespace

void CRenderViewWidget::showWaitIcon()
{
    hideFXBlendWidget();
    m_wait.start();
}

void CRenderViewWidget::hideWaitIcon()
{
    // The veil lasts for one wait, so each later wait needs a new call of setApplyHDR.
    m_bApplyHDR = false;
    m_wait.stop();
    // This has to follow the stop, because the slider stays hidden while isWaiting() holds.
    showFXBlendUnderPointer();
}

void CRenderViewWidget::showSaveInfo()
{
    hideFXBlendWidget();
    m_save.start();
}

void CRenderViewWidget::hideSaveInfo()
{
    m_save.stop();
    showFXBlendUnderPointer();
}

void CRenderViewWidget::onStartLoadTimer(bool start)
{
    if (start)
        showWaitIcon();
    else
        hideWaitIcon();
}

void CRenderViewWidget::onWaitInfo(int iCmdId, int icode, const QString& sMsg)
{
    // Tone mapping on the quick-adjust tab is stored under the enhance channel whatever icode
    // says, so waitText() announces enhancing there.
    const bool enhancing = iCmdId == ZOR::kCmdToneMapping && m_pHost->getAdjustCurrentTabIndex() == kTabQuickAdjust;
    m_iWaitCmdId = iCmdId;
    m_iWaitCode = enhancing ? ZOR::kEnhanceChannel : icode;
    m_sWaitMsg = sMsg;

    if (iCmdId == ZOR::kCmdAdjust)
        reportWhiteBalance(sMsg);
    if (iCmdId == ZOR::kCmdMerge && HDRIsVisible()) {
        m_pMergeHDRWidget->setMsgAndProcessValue(sMsg, icode);
        // Without this, paintEvent would return right after filling the canvas.
        m_bNullImage = false;
        initCutParam();
    }
}

// Every adjustment has this command id, so plain progress reports come here too.
void CRenderViewWidget::reportWhiteBalance(const QString& text)
{
    bool hasTemperature = false;
    bool hasTint = false;
    const int temperature = text.section(u',', 0, 0).toInt(&hasTemperature);
    // The second section is everything behind the first comma. "12,-5" gives 12 and -5, while "50"
    // or "1,2,3" fails this conversion, and then no signal is emitted.
    const int tint = text.section(u',', 1).toInt(&hasTint);
    const SColourSignals* receiver = colourSignals();
    if (receiver && hasTemperature && hasTint)
        emit(this->*receiver->balanced)(temperature, tint);
}

QString CRenderViewWidget::waitText() const
{
    // A save running alone has its own text, whatever was reported last. When both animations run,
    // the last reported code decides.
    switch (m_save.isActive() && !m_wait.isActive() ? ZOR::kMessageChannel : m_iWaitCode) {
    case ZOR::kMessageChannel:
        return tr("Save and Rendering ...");
    case ZOR::kImportChannel:
        return loadingText(m_sWaitMsg.toInt());
    case ZOR::kToneMappingChannel:
        if (m_iWaitCmdId == ZOR::kCmdPreview || m_iWaitCmdId == ZOR::kCmdApply)
            return tr("Render Image ...");
        [[fallthrough]];
    case ZOR::kMergeChannel:
    case kCodeToneMappingAgain:
        return tr("Tone Mapping ...");
    case ZOR::kNoiseChannel:
        return tr("Noise reducing ...");
    case ZOR::kEnhanceChannel:
        return tr("Enhancing image ...");
    case kCodeSaving:
        return tr("Saving image ...");
    case kCodeWaiting:
        return tr("Please wait ...");
    case ZOR::kAlignmentChannel:
        return tr("Align image ...");
    case ZOR::kCreativeChannel:
        return tr("Processing ...");
    // The code -1, which paintEvent stores between waits, ends here, so a new wait has no bar
    // until its first report.
    default:
        return {};
    }
}

void CRenderViewWidget::paintWaitScreen(QPainter& painter)
{
    // paintEvent calls this only while isWaiting() holds, so an idle m_wait means that the save
    // animation is running.
    const bool saving = !m_wait.isActive();
    if (!saving && HDRIsVisible())
        return;

    const ZOR::E_TOOL_PAGE page = m_pHost->getToolPage();
    const QRect place = centred(m_imgBackground);
    painter.drawImage(place.topLeft(), m_imgBackground);
    // During a save the tool page decides about the veil; during a wait the flag from setApplyHDR
    // does.
    if (saving ? page == ZOR::kPageDevelop || page == ZOR::kPageHdr : m_bApplyHDR)
        CWaitOverlay::paintVeil(painter, place);
    if (const QString text = waitText(); !text.isEmpty())
        (saving ? m_save : m_wait).paintBar(painter, text);
}
