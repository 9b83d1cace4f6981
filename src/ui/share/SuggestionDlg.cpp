#include "ui/share/SuggestionDlg.h"

#include "online/ApiReply.h"
#include "online/BackgroundPost.h"
#include "online/WebApi.h"
#include "ui/common/PictureButton.h"
#include "ui/common/Resources.h"
#include "ui/share/Prompt.h"

#include <QLabel>
#include <QLineEdit>
#include <QTextEdit>

namespace {

constexpr int kButtonTop = 250;
constexpr int kLeftButton = 314;
constexpr int kRightButton = 409;

bool isAccepted(const online::SPostResult& result)
{
    const online::CApiReply reply(result.text);
    return result.completed && reply.isString("result") && reply.isSuccess();
}

} // namespace

bool CSuggestionDlg::isAvailable()
{
    return !online::CWebApi().reportSuggest({}, {}).address.isEmpty();
}

CSuggestionDlg::CSuggestionDlg(QWidget* parent)
    : CFramelessDialog(parent, "CSuggestionDlg", "ToolBar/set/beijing.png"), m_pSuggestion(new QTextEdit(this)),
      m_pContact(new QLineEdit(this)), m_pTip(new QWidget(this)), m_pInfo(new QLabel(this)),
      m_pSend(addButton("sendBtn", tr("Send"), "send", kLeftButton)),
      m_pRetry(addButton("retryBtn", tr("Retry"), "toSend", kLeftButton)),
      m_pClose(addButton("closeBtn", tr("Close"), "close", kRightButton)),
      m_pOk(addButton("okBtn", tr("OK"), "yes", kRightButton))
{
    setWindowTitle(tr("Send feedback"));

    const auto write = [](QWidget* parent, const char* objectName, const QString& words, QRect place) {
        auto* label = new QLabel(words, parent);
        label->setObjectName(objectName);
        label->setGeometry(place);
        return label;
    };
    write(this, "headingLabel", tr("Send feedback"), {86, 22, 408, 26});
    write(this, "introductionLabel", tr("Tell us what you like, what you miss and what went wrong."),
          {86, 50, 408, 20});
    write(this, "messageCaption", tr("Message"), {8, 101, 68, 18})->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    write(this, "contactCaption", tr("Contact"), {8, 209, 68, 18})->setAlignment(Qt::AlignRight | Qt::AlignVCenter);

    m_pSuggestion->setObjectName("suggestionTextEdit");
    m_pSuggestion->setAccessibleName(tr("Message"));
    m_pSuggestion->setGeometry(86, 96, 408, 88);
    m_pSuggestion->setAcceptRichText(false);
    m_pSuggestion->setTabChangesFocus(true);
    m_pSuggestion->setContextMenuPolicy(Qt::NoContextMenu);
    m_pSuggestion->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);

    m_pContact->setObjectName("mailTextEdit");
    m_pContact->setAccessibleName(tr("Contact"));
    m_pContact->setGeometry(86, 204, 240, 29);
    m_pContact->setContextMenuPolicy(Qt::NoContextMenu);
    setPrompt(m_pContact, tr("please input your email or qq number"));

    m_pTip->setGeometry(334, 203, 160, 32);
    resources::pictureLabel(m_pTip, "tipSign", "ToolBar/set/tips.png")->move(0, 7);
    write(m_pTip, "tipLabel", tr("Please fill in both fields."), {22, 0, 138, 32})->setWordWrap(true);
    m_pInfo->setObjectName("infoLabel");
    m_pInfo->setGeometry(86, kButtonTop, 220, 27);

    for (QPushButton* button : {m_pSend, m_pRetry})
        connect(button, &QPushButton::clicked, this, &CSuggestionDlg::sendInfo);
    for (QPushButton* button : {m_pClose, m_pOk})
        connect(button, &QPushButton::clicked, this, &QWidget::close);
    initInterface();
}

bool CSuggestionDlg::isBeingWritten() const
{
    return !isHidden() && m_pSuggestion->isEnabled();
}

void CSuggestionDlg::initInterface()
{
    ++m_iForm;
    m_pSuggestion->clear();
    m_pContact->clear();
    showState(EState::Fresh);
    m_pSuggestion->setFocus();
}

void CSuggestionDlg::sendInfo()
{
    const QString suggestion = m_pSuggestion->toPlainText();
    if (suggestion.isEmpty() || m_pContact->text().isEmpty()) {
        m_pTip->show();
        return;
    }
    m_pSend->setEnabled(false);
    m_pRetry->setEnabled(false);
    online::CBackgroundPost::start(this, online::CWebApi().reportSuggest(suggestion, m_pContact->text()),
                                   [this, form = m_iForm](const online::SPostResult& result) {
                                       if (form == m_iForm)
                                           showState(isAccepted(result) ? EState::Sent : EState::Failed);
                                   });
}

QPushButton* CSuggestionDlg::addButton(const char* objectName, const QString& words, const QString& picture, int left)
{
    auto* button = new CPictureButton(this, objectName, words,
                                      SButtonPictures::of("ToolBar/set/" + picture, {"", "_hover", "_pressed"}));
    button->move(left, kButtonTop);
    return button;
}

void CSuggestionDlg::showState(EState state)
{
    const bool sent = state == EState::Sent;
    const bool failed = state == EState::Failed;
    m_pInfo->setText(sent ? tr("send success") : failed ? tr("send fail, retry Please") : QString());
    m_pSuggestion->setEnabled(!sent);
    m_pContact->setEnabled(!sent);
    if (!failed)
        m_pTip->hide();

    m_pSend->setVisible(state == EState::Fresh);
    m_pSend->setEnabled(true);
    m_pRetry->setVisible(failed);
    m_pRetry->setEnabled(true);
    m_pClose->setVisible(!sent);
    m_pOk->setVisible(sent);
}
