#include "client/IPClient.h"

#include "nodes/creative/SpliceParam.h"

ZOR::CIPClient* g_pClient = nullptr;

// FIRST CUT: requests are announced but not yet carried out.

namespace ZOR {

struct CIPClient::SParts
{};

CIPClient::CIPClient(QObject* parent) : QObject(parent) {}

CIPClient::~CIPClient() = default;

void CIPClient::import(E_TOOL_PAGE page, const QString& path, bool bAlign, bool bAntiGhost, int width, int height,
                       int iCmdId, bool, bool bFullSize, bool bRawPreview)
{
    emit requested({.kind = ERequest::Import,
                    .page = page,
                    .ints = {bAlign, bAntiGhost, width, height, bFullSize, bRawPreview},
                    .path = path,
                    .cmdId = iCmdId});
}

void CIPClient::stopImport()
{
    emit requested({.kind = ERequest::StopImport});
}

void CIPClient::importIcon(const QString& path, int width, int height, int iCmdId, bool, E_TOOL_PAGE page)
{
    emit requested({.kind = ERequest::Icon, .page = page, .ints = {width, height}, .path = path, .cmdId = iCmdId});
}

void CIPClient::importHDRIcon(const QString& path, int width, int height, int iCmdId, bool)
{
    emit requested(
        {.kind = ERequest::HdrIcon, .page = kPageHdr, .ints = {width, height}, .path = path, .cmdId = iCmdId});
}

bool CIPClient::isImportWorking() const
{
    return false;
}

bool CIPClient::isLoadingIcon() const
{
    return false;
}

bool CIPClient::isAllLoadingIcon() const
{
    return false;
}

bool CIPClient::isLoadingHDRIcon() const
{
    return false;
}

void CIPClient::CreatPipeline(E_TOOL_PAGE page)
{
    emit requested({.kind = ERequest::CreatePipeline, .page = page});
}

void CIPClient::destroyPipeline(E_TOOL_PAGE page)
{
    emit requested({.kind = ERequest::DestroyPipeline, .page = page});
}

void CIPClient::send(E_TOOL_PAGE, const SClientRequest& request)
{
    emit requested(request);
}

void CIPClient::_doTOM(E_TOOL_PAGE page, const int* values, int iCmdId)
{
    emit requested({.kind = ERequest::ToneMap,
                    .page = page,
                    .ints = QList<int>(values, values + kDefaultToneValues.size()),
                    .cmdId = iCmdId});
}

bool CIPClient::doResizeImage(bool bFromCut, int width, int height, const QVector<double>& roi, int iCmdId)
{
    emit requested({.kind = ERequest::Resize,
                    .page = kPageQuickAdjust,
                    .ints = {bFromCut, width, height},
                    .doubles = roi,
                    .cmdId = iCmdId});
    return false;
}

void CIPClient::resetResizeImage()
{
    emit requested({.kind = ERequest::ResetResize, .page = kPageQuickAdjust});
}

void CIPClient::doSplice(const QList<spliceParam>& layout, int iCmdId)
{
    emit requested(
        {.kind = ERequest::Collage, .page = kPageCollage, .value = static_cast<int>(layout.size()), .cmdId = iCmdId});
}

void CIPClient::getPreview(E_TOOL_PAGE page, double outWidth, double outHeight, double x, double y, double width,
                           double height, double scale, int rotation, int iCmdId, bool bDropIfBusy)
{
    emit requested({.kind = ERequest::Preview,
                    .page = page,
                    .value = rotation,
                    .doubles = {outWidth, outHeight, x, y, width, height, scale},
                    .cmdId = iCmdId,
                    .droppable = bDropIfBusy});
}

void CIPClient::doFullScreen(E_TOOL_PAGE page, int iCmdId)
{
    emit requested({.kind = ERequest::FullScreen, .page = page, .cmdId = iCmdId});
}

QImage CIPClient::getOriginalImage(E_TOOL_PAGE) const
{
    return {};
}

const _ExifInfo* CIPClient::getImageExif() const
{
    return nullptr;
}

void CIPClient::getLDRCacheImageInfo(int& width, int& height) const
{
    width = height = 0;
}

void CIPClient::getOrgImageSize(int& width, int& height) const
{
    width = height = 0;
}

void CIPClient::applyPipeline(E_TOOL_PAGE page, E_TOOL_PAGE nextToolPage, int iCmdId)
{
    emit requested({.kind = ERequest::Apply, .page = page, .value = nextToolPage, .cmdId = iCmdId});
}

void CIPClient::applyColorSpleshImg(E_TOOL_PAGE page, E_TOOL_PAGE nextToolPage, const QImage&, int iCmdId)
{
    emit requested({.kind = ERequest::ApplyPainting, .page = page, .value = nextToolPage, .cmdId = iCmdId});
}

void CIPClient::save(E_TOOL_PAGE page, E_TOOL_PAGE nextToolPage, const QString& filePath, int colorSpace, int quality,
                     bool bTiff16, int iCmdId, bool)
{
    emit requested({.kind = ERequest::Save,
                    .page = page,
                    .value = nextToolPage,
                    .ints = {colorSpace, quality, bTiff16},
                    .path = filePath,
                    .cmdId = iCmdId});
}

} // namespace ZOR
