#include "ClientFixture.h"

#include "support/Brackets.h"
#include "support/Wait.h"
#include "support/codec/PictureFiles.h"

using namespace ZOR;

namespace test {

void CClientFixture::restartClient()
{
    CIPClient* source = &client.emplace();
    QObject::connect(source, &CIPClient::updatePreview, [this](int page, int cmdId, const QImage& image) {
        previews.append({page, cmdId, image});
    });
    QObject::connect(source, &CIPClient::updateSmallPreview, [this](int cmdId, const QImage& image) {
        smallPreviews.append({0, cmdId, image});
    });
    QObject::connect(source, &CIPClient::saveOK, [this](int page, int next, int cmdId, bool ok) {
        saves.append({page, next, cmdId, ok});
    });
    QObject::connect(source, &CIPClient::applyPipelineFinished, [this](int page, int next, int cmdId, bool ok) {
        applies.append({page, next, cmdId, ok});
    });
    QObject::connect(source, &CIPClient::pipelineInfo, [this](int cmdId, int channel, const QString& text) {
        infos.append({cmdId, channel, text});
    });
}

QString CClientFixture::writePng(const cv::Mat& picture)
{
    return folder.write(QString("in%1.png").arg(++m_fileCount), encoded(picture, "PNG"));
}

QString CClientFixture::writeBrackets(int width, int height)
{
    const cv::Mat3f scene = wideScene(width, height);
    QStringList paths;
    for (const double stops : {-2.0, 0.0, 2.0})
        paths << writePng(photograph(scene, stops));
    return paths.join(';');
}

void CClientFixture::startImport(E_TOOL_PAGE page, const QString& path, int cmdId)
{
    client->import(page, path, false, false, 3000, 3000, cmdId, false, true, page != kPageDevelop);
}

QImage CClientFixture::import(E_TOOL_PAGE page, const QString& path)
{
    previews.clear();
    startImport(page, path);
    return awaitPreview(kCmdImport);
}

QImage CClientFixture::awaitPreview(int cmdId)
{
    std::optional<QImage> found;
    EXPECT_TRUE(waitUntil([&] {
        while (!found && !previews.isEmpty()) {
            if (const SPicture next = previews.takeFirst(); next.cmdId == cmdId)
                found = next.image;
        }
        return found.has_value();
    })) << "no preview with id "
        << cmdId;
    return found.value_or(QImage());
}

cv::Mat CClientFixture::preview(E_TOOL_PAGE page, QSize size, QRectF region, int angle)
{
    constexpr int kOwnId = 77;
    client->getPreview(page, size.width(), size.height(), region.x(), region.y(), region.width(), region.height(), 1,
                       angle, kOwnId, kDroppable);
    return toMat(awaitPreview(kOwnId));
}

void CClientFixture::startSave(E_TOOL_PAGE page, const QString& path, int cmdId)
{
    client->save(page, page, path, 0, 0, false, cmdId, false);
}

bool CClientFixture::save(E_TOOL_PAGE page, const QString& path, int cmdId)
{
    saves.clear();
    startSave(page, path, cmdId);
    EXPECT_TRUE(waitUntil([&] { return !saves.isEmpty(); }));
    return saves.size() == 1 && saves.first() == SAnswer{page, page, cmdId, true};
}

cv::Mat CClientFixture::saved(E_TOOL_PAGE page, int cmdId)
{
    const QString path = folder.path(QString("out%1.png").arg(++m_fileCount));
    return save(page, path, cmdId) ? toMat(QImage(path)) : cv::Mat();
}

bool CClientFixture::apply(E_TOOL_PAGE page, E_TOOL_PAGE nextPage)
{
    applies.clear();
    client->applyPipeline(page, nextPage, kCmdApply);
    EXPECT_TRUE(waitUntil([&] { return !applies.isEmpty(); }));
    return applies.size() == 1 && applies.first() == SAnswer{page, nextPage, kCmdApply, true};
}

} // namespace test
