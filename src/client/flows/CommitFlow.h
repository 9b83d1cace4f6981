#pragma once

#include "client/flows/FlowContext.h"
#include "client/jobs/SaveThread.h"

namespace ZOR {

class CCollageFlow;
class CImportFlow;
class CQuickAdjustFlow;
class CToneFlow;

/// A request to keep a page's result: as the working picture or, with `save`, as a file.
struct SCommit
{
    E_TOOL_PAGE page;
    E_TOOL_PAGE nextPage;
    int cmdId;
    std::optional<SSaveOptions> save = {};
    /// The full-size picture that the import or the tone mapping gave, before any edit. Known once the commit has
    /// begun.
    pixel::SharedImage unedited = {};
};

/// Applies and saves. Each waits for the jobs that still change its page, renders the page at full size, and is
/// answered exactly once. One is rendered at a time and one file written at a time; others are refused,
/// as are all that come during an import.
class CCommitFlow
{
public:
    CCommitFlow(const SFlowContext& context, CQuickAdjustFlow& quick, CToneFlow& tone, const CCollageFlow& collage,
                const CImportFlow& imports);

    void request(const SCommit& commit);
    /// Makes a picture that the window has painted the working picture.
    void applyPainting(const SCommit& commit, const QImage& painting);

    /// Begins the waiting request, if nothing holds it back any more.
    void advance();
    /// Takes a page thread's full-size render.
    void onRendered(const SWorkerResult& result);

    /// Gives up the request that needs these threads, or any request. A file that is being written is not affected.
    void abandon(std::optional<E_TOOL_PAGE> page = {});
    /// Waits for that file. Its answer is then in the inbox.
    void awaitFile();

    /// Another picture is being imported.
    void forgetPicture();
    bool lastSaveLeftOutEdits() const { return m_bLeftOutEdits; }

private:
    bool isHeldBack() const;
    pixel::SharedImage uneditedPicture() const;
    void render(const pixel::SharedImage& source = {});
    void onMapped(const SWorkerResult& result);
    void conclude(const pixel::SharedImage& picture);
    void _applyResultImage(const SCommit& commit, const pixel::SharedImage& picture);
    void _doSave(const SCommit& commit, const pixel::SharedImage& picture);
    void answer(const SCommit& commit, bool ok) const;
    void refuse(const SCommit& commit) const;

    const SFlowContext& m_context;
    CQuickAdjustFlow& m_quick;
    CToneFlow& m_tone;
    const CCollageFlow& m_collage;
    const CImportFlow& m_imports;

    std::optional<SCommit> m_commit;
    bool m_bBegun = false;
    WorkerPtr<CSaveThread> m_pSaveJob;

    /// False once a collage has replaced the imported picture: the metadata and the radiance are not the collage's.
    bool m_bFromImport = true;
    /// The `unedited` of the last apply.
    pixel::SharedImage m_pUnedited;
    bool m_bLeftOutEdits = false;
};

} // namespace ZOR
