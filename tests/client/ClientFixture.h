#pragma once

#include "client/IPClient.h"
#include "support/Files.h"
#include "support/Pictures.h"

#include <gtest/gtest.h>

#include <optional>

namespace test {

/// A client, everything that it has answered, and the steps that most tests take with it.
class CClientFixture : public testing::Test
{
protected:
    struct SPicture
    {
        int page;
        int cmdId;
        QImage image;
    };

    struct SAnswer
    {
        int page;
        int nextPage;
        int cmdId;
        bool ok;

        bool operator==(const SAnswer&) const = default;
    };

    struct SInfo
    {
        int cmdId;
        int channel;
        QString text;
    };

    CClientFixture() { restartClient(); }
    void restartClient();

    QString writePng(const cv::Mat& picture);
    /// Three exposures of one scene, joined by ";".
    QString writeBrackets(int width, int height);

    void startImport(ZOR::E_TOOL_PAGE page, const QString& path, int cmdId = ZOR::kCmdImport);
    /// Null when the import has failed.
    QImage import(ZOR::E_TOOL_PAGE page, const QString& path);
    QImage import(ZOR::E_TOOL_PAGE page, const cv::Mat& picture) { return import(page, writePng(picture)); }

    /// Waits for a preview with that id, and forgets it and the ones before it.
    QImage awaitPreview(int cmdId);
    cv::Mat preview(ZOR::E_TOOL_PAGE page, QSize size, QRectF region, int angle = 0);

    void startSave(ZOR::E_TOOL_PAGE page, const QString& path, int cmdId = ZOR::kCmdSave);
    bool save(ZOR::E_TOOL_PAGE page, const QString& path, int cmdId = ZOR::kCmdSave);
    /// Saves as PNG and reads the file; empty on failure.
    cv::Mat saved(ZOR::E_TOOL_PAGE page, int cmdId = ZOR::kCmdSave);
    bool apply(ZOR::E_TOOL_PAGE page, ZOR::E_TOOL_PAGE nextPage = ZOR::kPageBrowse);

    cv::Mat workingPicture() const { return toMat(client->getOriginalImage(ZOR::kPageBrowse)); }

    CTemporaryFolder folder;
    QList<SPicture> previews;
    QList<SPicture> smallPreviews;
    QList<SAnswer> saves;
    QList<SAnswer> applies;
    QList<SInfo> infos;
    std::optional<ZOR::CIPClient> client;

private:
    int m_fileCount = 0;
};

inline bool same(const cv::Mat& first, const cv::Mat& second)
{
    return !first.empty() && largestDifference(first, second) == 0;
}

} // namespace test
