/*
 * Collects hashes of the pictures that a file can give back, and looks up whether the window shows
 * one of them. Answers of the client add imported pictures, while the test reports exports and
 * turns itself. Each picture is entered in four turns, so a rotated one is still found. What is
 * shown is rendered on request under an id of its own, and the code waits for that answer before
 * it goes on.
 */
#include "KeptPictures.h"

#include "client/IPClient.h"
#include "codec/Conversion.h"
#include "codec/PictureFile.h"
#include "pixel/Shaping.h"
#include "support/Brackets.h"
#include "support/Pictures.h"
#include "support/Wait.h"
#include "ui/pages/collage/SpliceView.h"
#include "ui/pages/collage/SpliceViewWidget.h"
#include "ui/pages/splash/ColorSpleshViewWidget.h"

#include <QSignalSpy>
#include <gtest/gtest.h>
#include <opencv2/core.hpp>

using namespace ZOR;

namespace test {
namespace {

/// The window takes no answer with this id for its own.
constexpr int kCmdProbe = 99;

size_t hashOf(const QImage& picture)
{
    // The copy has no padding between its rows, so the hash covers pixels alone. The width is the
    // seed, which tells a plain 20 x 30 picture from a 30 x 20 one.
    const cv::Mat pixels = toMat(picture).clone();
    return qHashBits(pixels.data, pixels.total() * pixels.elemSize(), pixels.cols);
}

QSet<size_t> turnsOf(const QImage& picture)
{
    QSet<size_t> hashes;
    for (const int degrees : {0, 90, 180, 270})
        hashes << hashOf(picture.transformed(QTransform().rotate(degrees)));
    return hashes;
}

QImage workingPicture()
{
    return g_pClient->getOriginalImage(kPageBrowse);
}

QVariantList answerTo(const std::function<void()>& request, auto signal)
{
    // The spy listens before the request is made, so an answer that comes at once is not missed.
    QSignalSpy answers(g_pClient, signal);
    request();
    if (!waitUntil([&] { return !answers.isEmpty(); }))
        throw std::runtime_error("the page has a picture, but renders none");
    return answers.first();
}

} // namespace

cv::Mat lightIn(const QString& path)
{
    const pixel::UniqueImage light = codec::toFloatImage(codec::g_loadFDib(path, false));
    // The view points into `light`, which is freed on return, hence the copy.
    return light ? pixel::viewOf(light.get()).clone() : cv::Mat();
}

bool holdsPicture(const QString& path, const cv::Mat& picture)
{
    const cv::Mat light = lightIn(path);
    if (light.size() != picture.size())
        return false;

    cv::Mat1f curve(1, 256);
    // One entry for each 8-bit level turns the picture into linear light, in which an exposure is
    // a plain factor.
    for (int level = 0; level < curve.cols; ++level)
        curve(level) = float(pixel::srgbToLinear(level / 255.0));
    cv::Mat linear;
    cv::LUT(picture, curve, linear);
    // The ratio of the two sums cancels the exposure: a file with half the light gets the factor
    // 2. The lower bound avoids a division by zero for a black file.
    const double exposure = cv::norm(linear, cv::NORM_L1) / std::max(cv::norm(light, cv::NORM_L1), 1e-9);
    return meanDifference(photograph(light * exposure, 0), picture) < 1.5;
}

CKeptPictures::CKeptPictures(const SShell& shell, QString scratchFile)
    : m_shell(shell), m_scratchFile(std::move(scratchFile))
{
    connect(g_pClient, &CIPClient::updatePreview, this, [this](int, int cmdId, const QImage& picture) {
        // The preview merely tells that an import has succeeded. The picture itself is fetched
        // from the client.
        if (!picture.isNull() && (cmdId == kCmdImport || cmdId == kCmdColorSplashImport))
            keep(m_unedited = workingPicture());
    });
    connect(g_pClient, &CIPClient::applyPipelineFinished, this, [this](int page) {
        // The result is remembered but not kept, because no file holds it yet.
        if (page == kPageHdr || page == kPageDevelop)
            m_unedited = workingPicture();
        // Empty cells are no work.
        if (page == kPageCollage && !m_shell.collage->getSpliceView()->collage().hasPhotos())
            keep(workingPicture());
    });
}

void CKeptPictures::noteExport(const QString& path)
{
    const QImage picture = asExported();
    if (path.endsWith(".hdr") && !holdsPicture(path, toMat(picture))) {
        // It holds the light, which stands only for a picture without edits.
        const QImage unedited = isToneMapping() ? workingPicture() : m_unedited;
        // All four turns are compared, so a picture that was merely rotated passes. If an edit has
        // changed the pixels, nothing is kept.
        if (!turnsOf(unedited).contains(hashOf(shown())))
            return;
    }
    keep(picture);
}

void CKeptPictures::noteTurn()
{
    keep(shown());
}

bool CKeptPictures::holdsWhatIsShown()
{
    const QImage picture = shown();
    // On the tone mapping pages the reduced copy does not match the hash of a full-size export, so
    // the full picture is looked up too. That needs a save, so it comes last.
    return picture.isNull() || m_kept.contains(hashOf(picture)) ||
           (isToneMapping() && m_kept.contains(hashOf(asExported())));
}

bool CKeptPictures::isToneMapping() const
{
    return m_shell.tab() == kTabHdr || m_shell.tab() == kTabDevelop;
}

QImage CKeptPictures::shown() const
{
    if (m_shell.tab() == kTabCollage) {
        const CSpliceView& collage = *m_shell.collage->getSpliceView();
        return collage.collage().hasPhotos() ? collage.composedImage() : QImage();
    }
    if (m_shell.tab() == kTabColorSplash)
        return m_shell.canvas->getSaveImage();
    // Without a picture no render would answer, and answerTo() would throw.
    if (!m_shell.state.hasPicture)
        return {};
    const auto render = [this] { g_pClient->doFullScreen(m_shell.page(), kCmdProbe); };
    return answerTo(render, &CIPClient::updateFullScreenImage).last().value<QImage>();
}

QImage CKeptPictures::asExported() const
{
    if (!isToneMapping())
        return shown();
    const E_TOOL_PAGE page = m_shell.page();
    // The full-size picture is obtained by really saving it to the scratch file and reading that
    // back.
    const auto save = [&] { g_pClient->save(page, page, m_scratchFile, 0, 0, false, kCmdProbe, false); };
    EXPECT_TRUE(answerTo(save, &CIPClient::saveOK).last().toBool());
    return QImage(m_scratchFile);
}

void CKeptPictures::keep(const QImage& picture)
{
    if (!picture.isNull())
        m_kept += turnsOf(picture);
}

} // namespace test
