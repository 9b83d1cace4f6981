/*
 * Reads one picture or thumbnail through an importer node and reports the outcome, the source size
 * and, for an LDR picture, an image to show. The flag given at construction picks the importer,
 * the entity and the property names that init() sets. init() has to run before work(), which does
 * the reading.
 */
#include "client/jobs/ImportThread.h"

#include "nodes/io/ImageImporter.h"
#include "platform/Memory.h"

namespace ZOR {

CImportThread::CImportThread(bool bIcon)
    : CJobThread("import.cfg"), m_bIcon(bIcon),
      m_importer(engine().object<CImageImporter>(bIcon ? "ImageImporterIcon" : "ImageImporter")),
      m_target(engine().entity(bIcon ? kOutputName : "InputImageEntity"))
{}

void CImportThread::init(const SImportRequest& request, CImageEntity* target)
{
    setCurrentRequest(request.page, request.cmdId);
    if (target)
        m_target.setShareImageEntity(target);
    m_path = request.path;

    setQuietly(m_importer, "source_path", request.path);
    setQuietly(m_importer, m_bIcon ? "target_width" : "screen_Width", request.size.width());
    setQuietly(m_importer, m_bIcon ? "target_height" : "screen_Height", request.size.height());
    if (!m_bIcon) {
        m_importer.m_bKeepFullSize = request.fullSize;
        m_importer.m_bRawFromPreview = request.rawPreview;
    }
}

void CImportThread::cancelRead()
{
    m_importer.cancelImporter();
}

void CImportThread::work(SWorkerResult& result)
{
    if (m_bIcon)
        result.file = SFileFacts::of(m_path);
    else
        // The picture before this one has just been dropped, with all that was made of it.
        platform::returnFreedMemory();
    m_importer.work(true);
    // This call fills the message too, so a failure carries the importer's own text.
    result.outcome.code = m_importer.getLastError(&result.outcome.message);
    if (!result.outcome.ok())
        return;

    // Replaces the message on success, for example with "6000,4000", which
    // CThumbnailSlot::onFinished() splits at the comma.
    result.outcome.message = QStringLiteral("%1,%2")
                                 .arg(propertyOf<int>(m_importer, "source_width").get())
                                 .arg(propertyOf<int>(m_importer, "source_height").get());
    if (m_target.isLDR())
        result.shown = m_target.getQImage(0);
    // Only a thumbnail hands over its picture; that of a full import stays in m_target.
    if (m_bIcon)
        result.picture = m_target.picture();
}

} // namespace ZOR
