/*
 * Checks from two sides that no text lacks its translation. One test has lupdate list the marked
 * texts of the sources and looks each of them up in the .qm files, while another runs the window
 * with a recorder that notes the texts no translator could supply. The rest read titles and labels
 * from real windows. A language is installed before the widgets under test are built, which is why
 * the tests replace the window of the fixture.
 */
#include "Journey.h"

#include "platform/Folders.h"
#include "ui/common/InformationDlg.h"
#include "ui/common/PictureButton.h"
#include "ui/common/Resources.h"
#include "ui/share/ShareView.h"
#include "ui/share/ShearWebDlg.h"
#include "ui/share/SuggestionDlg.h"

#include <QLabel>
#include <QProcess>
#include <QThread>
#include <QToolButton>
#include <QTranslator>
#include <QXmlStreamReader>

namespace {

// One Han character is enough, so a text that mixes Chinese with Latin names counts as Chinese.
bool isChinese(const QString& text)
{
    return text.contains(QRegularExpression(R"(\p{Han})"));
}

/// Asked last, so it sees the texts that no translation has.
class CGapRecorder : public QTranslator
{
public:
    // A QTranslator that has loaded no file reports itself as empty, and installTranslator() would
    // then return false.
    bool isEmpty() const override { return false; }

    QString translate(const char* context, const char* source, const char*, int) const override
    {
        // Contexts are class names, so a leading Q, as in QFileDialog, marks the texts of Qt
        // itself.
        const bool isQtsOwn = context[0] == 'Q';
        // Other threads may translate too, and `gaps` has no lock, so only calls from the
        // recorder's own thread are noted. A source that is Chinese already needs no Chinese
        // translation.
        if (QThread::currentThread() == thread() && !isQtsOwn && source[0] != '\0' && !isChinese(source))
            gaps << QString("%1: %2").arg(context, source);
        // A null string tells Qt that there is no translation here, so the source text is shown as
        // usual.
        return {};
    }

    mutable QStringList gaps;
};

} // namespace

TEST(Translations, CoverEveryMarkedTextOfTheSources)
{
    const test::CTemporaryFolder folder;
    QFile texts(folder.path("texts.ts"));
    const QString sources = SOLVANE_SOURCE "/src";
    ASSERT_EQ(QProcess::execute(SOLVANE_LUPDATE, {"-silent", sources, "-I", sources, "-ts", texts.fileName()}), 0);
    ASSERT_TRUE(texts.open(QIODevice::ReadOnly));

    resources::registerBundle();
    QTranslator english;
    QTranslator chinese;
    QTranslator updater;
    ASSERT_TRUE(english.load(":/res/kestrine/Translations/kestrine_en.qm") &&
                chinese.load(":/res/kestrine/Translations/kestrine_zh_CN.qm") &&
                updater.load(platform::programPath("language/update_zh_CN.qm")));

    int count = 0;
    QByteArray context;
    for (QXmlStreamReader xml(&texts); !xml.atEnd();) {
        if (xml.readNext() != QXmlStreamReader::StartElement)
            continue;
        if (xml.name() == u"name") {
            // In a .ts file the name of a context comes before its messages, so this one holds for
            // every source until the next name.
            context = xml.readElementText().toUtf8();
        } else if (xml.name() == u"source") {
            const QByteArray source = xml.readElementText().toUtf8();
            const auto isIn = [&](const QTranslator& language) {
                return !language.translate(context, source).isEmpty();
            };
            // A Chinese source needs an English text. Any other needs a Chinese one, which may
            // come from the program's file or the updater's.
            EXPECT_TRUE(isChinese(source) ? isIn(english) : isIn(chinese) || isIn(updater))
                << context.constData() << ": " << source.constData();
            ++count;
        }
    }
    // Without this, an empty list from lupdate would pass.
    EXPECT_GT(count, 0);
}

TEST_F(Journey, NamesTheProgramInItsTitlesAsItsLogoDoes)
{
    for (const QLocale::Language language : {QLocale::Chinese, QLocale::English}) {
        resources::installTranslation(language);
        // The old window goes first, so that two of them never share the client and the list of
        // top-level widgets below holds only the new one.
        window.reset();
        window = std::make_unique<CMainWindow>(spy.client.m_pBase);
        EXPECT_EQ(window->windowTitle(), "Solvane[*]");
        EXPECT_EQ(CShearWebDlg(nullptr, {}, 0).windowTitle(), "Solvane");
        EXPECT_EQ(CInformationDlg(window.get()).windowTitle(), "Solvane");
        for (const QWidget* listed : QApplication::topLevelWidgets()) {
            // Menus, tooltips and the like are top-level widgets too but show no title, so only
            // windows and dialogs are held to having one.
            const bool isListed = listed->windowType() == Qt::Window || listed->windowType() == Qt::Dialog;
            EXPECT_FALSE(isListed && QStringList({"", "Dialog", "对话框"}).contains(listed->windowTitle()))
                << qPrintable(listed->objectName());
        }
    }
}

TEST_F(Journey, WritesTheWordsOfTheSignInAndFeedbackWindowsInChinese)
{
    resources::installTranslation(QLocale::Chinese);
    const CShearWebDlg login(nullptr, {}, 0);
    const CSuggestionDlg feedback(nullptr);
    EXPECT_TRUE(isChinese(test::child<QLabel>(login, "noticeHeading").text()));
    for (const char* label : {"headingLabel", "introductionLabel", "messageCaption", "contactCaption", "tipLabel"})
        EXPECT_TRUE(isChinese(test::child<QLabel>(feedback, label).text())) << label;
}

// The panels take texts and contexts from tables, where lupdate does not see them.
TEST_F(Journey, FindsAChineseTextForEverythingThatThePagesShow)
{
    CGapRecorder recorder;
    // Qt asks the translator installed last first. The recorder therefore has to be installed
    // before the translation, or it would note texts that have one.
    QCoreApplication::installTranslator(&recorder);
    resources::installTranslation(QLocale::Chinese);
    window.reset();
    window = std::make_unique<CMainWindow>(spy.client.m_pBase);
    window->show();

    open({picture("a.png", test::gradient(120, 80))});
    click(ECommand::Share);
    window->findChild<CShareView*>()->close();
    for (const EToolTab tab : {kTabEffects, kTabTiltShift, kTabFineAdjust, kTabHdr, kTabDevelop, kTabCollage}) {
        switchTo(tab);
        // Some texts may be looked up only when they are painted, so each page is drawn at once.
        window->repaint();
    }

    recorder.gaps.removeDuplicates();
    // The joined texts are compared with "" rather than counted, so that a failure prints the
    // missing ones.
    EXPECT_EQ(recorder.gaps.join('\n').toStdString(), "");

    QStringList silent;
    for (const auto* button : window->findChildren<QAbstractButton*>()) {
        const auto* tool = qobject_cast<const QToolButton*>(button);
        // A tool button counts if it has a default action, and a picture button if it has no text.
        // Such a button explains itself only by its tooltip.
        const bool isDrawn = tool ? bool(tool->defaultAction())
                                  : qobject_cast<const CPictureButton*>(button) && button->text().isEmpty();
        if (isDrawn && button->toolTip().isEmpty())
            silent << button->objectName();
    }
    EXPECT_EQ(silent.join('\n').toStdString(), "");
}
