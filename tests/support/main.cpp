/*
 * Runs the tests within a QApplication and a temporary home. Listing the tests returns before any
 * of that is set up.
 */
#include "support/Sandbox.h"
#include "support/VisibleThreads.h"

#include <QApplication>
#include <gtest/gtest.h>

#include <optional>

namespace {

class CHomePerTest : public testing::EmptyTestEventListener
{
    // emplace destroys the previous test's home before it makes the next.
    void OnTestStart(const testing::TestInfo&) override { m_home.emplace(); }

    std::optional<test::CTemporaryHome> m_home;
};

} // namespace

int main(int argc, char** argv)
{
    testing::InitGoogleTest(&argc, argv);
    if (GTEST_FLAG_GET(list_tests))
        return RUN_ALL_TESTS();

#ifdef __SANITIZE_THREAD__
    test::useVisibleThreads();
#endif
    test::enterStage();
    const test::CTemporaryHome home;
    // Qt needs this attribute before the application object exists.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    const QApplication application(argc, argv);
    // The listener list takes ownership.
    testing::UnitTest::GetInstance()->listeners().Append(new CHomePerTest);
    return RUN_ALL_TESTS();
}
