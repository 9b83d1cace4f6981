#pragma once

#include "client/jobs/JobThread.h"

namespace ZOR {

class CImageImporter;

struct SImportRequest
{
    E_TOOL_PAGE page = kPageBrowse;
    /// One file, or a bracketed set joined by ";".
    QString path = {};
    /// The limit of the working size, or the box of a thumbnail.
    QSize size = {};
    int cmdId = kCmdNone;
    bool fullSize = false;
    bool rawPreview = true;
    bool align = false;
    bool antiGhost = false;
};

/// Reads a picture or a thumbnail. On success its message is "width,height" of
/// the picture as the file holds it.
class CImportThread final : public CJobThread
{
public:
    explicit CImportThread(bool bIcon);

    /// Without a `target` the job touches nothing of the client's, so that it can be left behind.
    void init(const SImportRequest& request, CImageEntity* target = nullptr);

    /// Stops the development of a RAW file; any other import runs to its end. Safe while the job runs.
    void cancelRead();
    void requestStop() override { cancelRead(); }

private:
    bool forwards(int channel) const override { return !m_bIcon && CJobThread::forwards(channel); }
    void work(SWorkerResult& result) override;

    const bool m_bIcon;
    CImageImporter& m_importer;
    CImageEntity& m_target;
    QString m_path;
};

} // namespace ZOR
