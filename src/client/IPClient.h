#pragma once

#include "client/ClientRequest.h"
#include "client/ClientTypes.h"

#include <QImage>
#include <QObject>

#include <memory>
#include <optional>

namespace ZOR {

class CBase;
struct SFileFacts;
struct _ExifInfo;
struct spliceParam;

/// The one object through which the window reaches image processing. A request returns at once,
/// and its answer comes later as a signal. Everything here belongs to the GUI thread.
///
/// A command for a page whose threads do not exist does nothing. An apply or a save is answered
/// exactly once, with false when it failed, was refused or was overtaken by an import.
class CIPClient : public QObject
{
    Q_OBJECT

public:
    explicit CIPClient(QObject* parent = nullptr);
    ~CIPClient() override;

    // Reading pictures

    /// Reads a picture, or a bracketed set given as paths joined by ";", and creates the threads of
    /// `page`. It is fitted into width x height unless bFullSize is set; bRawPreview takes a RAW
    /// file's embedded preview. Answered by updatePreview, with a null picture on failure.
    void import(E_TOOL_PAGE page, const QString& path, bool bAlign, bool bAntiGhost, int width, int height, int iCmdId,
                bool /*unused*/, bool bFullSize, bool bRawPreview);
    /// Asks the running import to give up. Its answer still comes.
    void stopImport();
    /// Answered by updateIcon; dropped while isAllLoadingIcon(). A thumbnail that takes longer than `kIconPatienceMs`
    /// counts as loading no more, for its disk may have stopped answering. It is still answered if it ever arrives.
    void importIcon(const QString& path, int width, int height, int iCmdId, bool /*unused*/, E_TOOL_PAGE page);
    /// Answered by updateHDRIcon; dropped while isLoadingHDRIcon().
    void importHDRIcon(const QString& path, int width, int height, int iCmdId, bool /*unused*/);

    static constexpr int kIconPatienceMs = 5000;
    /// For updateIcon's receivers: the file that the thumbnail was read from, as it was before.
    const SFileFacts& iconFile() const;

    bool isImportWorking() const;
    bool isLoadingIcon() const;
    bool isAllLoadingIcon() const;
    bool isLoadingHDRIcon() const;
    /// Asks everything that reads files to stop. False when a disk that does not answer still keeps one after
    /// `patienceMs`. The client can then not be destroyed, and ends with the process.
    bool stopsReading(int patienceMs);

    // Entering and leaving a page

    /// Creates the threads of a page, or replaces them, and emits updateSmallPreview(kCmdRender).
    void CreatPipeline(E_TOOL_PAGE page);
    void destroyPipeline(E_TOOL_PAGE page);

    // Changing the picture: answered by updatePreview and updateSmallPreview, except that an
    // unchanged adjustment value and an enable command have no answer.

    template <AlgorithmFamily Family>
    void setPipeline(E_TOOL_PAGE page, Family algorithm, int value, int iCmdId, bool bDropIfBusy)
    {
        send(pairOf(algorithm),
             {.page = page, .algorithm = algorithm, .value = value, .cmdId = iCmdId, .droppable = bDropIfBusy});
    }

    template <AlgorithmFamily Family>
    void setPipeline(E_TOOL_PAGE page, Family algorithm, const QVector<int>& values, int iCmdId, bool bDropIfBusy)
    {
        send(pairOf(algorithm),
             {.page = page, .algorithm = algorithm, .ints = values, .cmdId = iCmdId, .droppable = bDropIfBusy});
    }

    template <AlgorithmFamily Family>
    void setPipeline(E_TOOL_PAGE page, Family algorithm, const QVector<double>& values, int iCmdId, bool bDropIfBusy)
    {
        send(pairOf(algorithm),
             {.page = page, .algorithm = algorithm, .doubles = values, .cmdId = iCmdId, .droppable = bDropIfBusy});
    }

    template <AlgorithmFamily Family>
    void setPipeline(E_TOOL_PAGE page, Family algorithm, const QVector<QPoint>& points, int iCmdId, bool bDropIfBusy)
    {
        send(pairOf(algorithm),
             {.page = page, .algorithm = algorithm, .points = points, .cmdId = iCmdId, .droppable = bDropIfBusy});
    }

    /// A disabled node stores the values that it is sent, and takes no part in a render.
    template <AlgorithmFamily Family>
    void enablePipeline(E_TOOL_PAGE page, Family algorithm, bool enable)
    {
        send(pairOf(algorithm),
             {.kind = ERequest::Enable, .page = page, .algorithm = algorithm, .value = enable ? 1 : 0});
    }

    /// Tone-maps again with a whole block of fourteen values (see ToneValues), which is copied.
    void _doTOM(E_TOOL_PAGE page, const int* values, int iCmdId);

    /// Resizes the quick-adjust page's picture. It starts from the unenhanced picture inside the
    /// latest crop, so that resizes do not compound, and the enhancement in force applies again.
    /// `roi` is {x, y, width, height, view width, view height} for the answering preview.
    /// False, and no answer, when there is nothing to resize.
    bool doResizeImage(bool bFromCut, int width, int height, const QVector<double>& roi, int iCmdId);
    /// Restores the working picture as the quick-adjust page received it. Harmless without a resize.
    void resetResizeImage();

    /// Answered by updateSpliceImg. Of the layouts sent during a composition only the last is composed.
    void doSplice(const QList<spliceParam>& layout, int iCmdId);
    /// Blocks until the last layout has been answered, for whoever is about to write the collage.
    void finishSplice();

    // Seeing the picture

    /// Renders the region (x, y, width, height) of the working picture at outWidth x outHeight, and
    /// then turns it by `rotation` degrees. Applies and saves are turned like the last preview.
    void getPreview(E_TOOL_PAGE page, double outWidth, double outHeight, double x, double y, double width,
                    double height, double scale, int rotation, int iCmdId, bool bDropIfBusy);
    /// Answered by updateFullScreenImage, with a null picture on failure.
    void doFullScreen(E_TOOL_PAGE page, int iCmdId);

    /// The working picture without the page's changes.
    QImage getOriginalImage(E_TOOL_PAGE page) const;
    /// The EXIF record of the imported picture: never null, and valid until the next call.
    const _ExifInfo* getImageExif() const;
    /// The size of the working picture.
    void getLDRCacheImageInfo(int& width, int& height) const;
    /// The size at which the develop and HDR pages save. Their working picture may be a reduced copy.
    QSize toneMappedSize() const;
    /// The mean colour of a part of the picture that the page's adjustments start from. None without pixels.
    std::optional<QRgb> getWorkingColor(E_TOOL_PAGE page, const QRect& part) const;
    /// The size of the source at the last successful import.
    void getOrgImageSize(int& width, int& height) const;

    // Keeping the picture

    /// Makes the page's result the working picture. Answered by applyPipelineFinished; the collage
    /// page answers within the call unless it is still composing, the colour-splash page never.
    void applyPipeline(E_TOOL_PAGE page, E_TOOL_PAGE nextToolPage, int iCmdId);
    /// Makes a painted picture the working picture, and answers within the call.
    void applyColorSpleshImg(E_TOOL_PAGE page, E_TOOL_PAGE nextToolPage, const QImage& img, int iCmdId);
    /// Writes the page's result at full size. colorSpace: 0 sRGB, 1 Adobe RGB, 2 ProPhoto; quality:
    /// 0 high to 2 low. Answered by saveOK, except on the two pages that write their own files.
    void save(E_TOOL_PAGE page, E_TOOL_PAGE nextToolPage, const QString& filePath, int colorSpace, int quality,
              bool bTiff16, int iCmdId, bool /*unused*/);
    /// For saveOK's receivers. A Radiance file holds the light of a picture that has any and is not edited, and else
    /// the page's result. Under an operator, the develop and HDR pages write the light even so: then this is true.
    bool lastSaveLeftOutEdits() const;

    /// The client's own engine, for its configuration and its console. Not owned by the caller.
    CBase* m_pBase = nullptr;

signals:
    void updatePreview(int eToolPage, int iCmdId, const QImage& img);
    void updateSmallPreview(int iCmdId, const QImage& img);
    void updateIcon(int iCmdId, const QImage& img, int iErr, int iSrcWidth, int iSrcHeight);
    void updateHDRIcon(int iCmdId, const QImage& img, int iErr, int iSrcWidth, int iSrcHeight);
    void saveOK(int eToolPage, int eNextToolPage, int iCmdId, bool bOK);
    /// Progress or a report; iCode is an ELogChannel.
    void pipelineInfo(int iCmdId, int iCode, const QString& sMsg);
    void updateSpliceImg(int iCmdId, const QImage& img);
    void applyPipelineFinished(int eToolPage, int nextToolPage, int iCmdId, bool bOK);
    void updateFullScreenImage(int eToolPage, int iCmdId, const QImage& img);
    /// Follows a successful applyPipelineFinished when the next page is colour splash.
    void applyToColor(int eToolPage, int nextToolPage, int iCmdId, const QImage& img);
    /// An import that had to wait for a cancelled import or merge has begun.
    void startLoadTimer(bool start);

    /// Announces every request as it is made, whether or not it can be carried out.
    void requested(const ZOR::SClientRequest& request);

private:
    /// Routes a Set or Enable request to the threads of the page `pair`.
    void send(E_TOOL_PAGE pair, const SClientRequest& request);

    struct SParts;
    std::unique_ptr<SParts> m_pParts;
};

} // namespace ZOR

/// The program's one client, from start-up until the event loop has ended; null otherwise.
extern ZOR::CIPClient* g_pClient;
