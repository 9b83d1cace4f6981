/*
 * Builds the input form for one service from the limits and options in its SService, and reads the
 * input back as an SShareParam. The constructor adds widgets to one column from top to bottom, so
 * the order of the add calls is the order on screen. Fields that a service lacks keep null
 * pointers, which getShareParam() allows for, while setAlbums() and addAlbum() need the album box
 * to exist. Button clicks leave as signals, and the owner reports back through showMessage() and
 * setBtnEnable().
 */
#include "ui/share/ServiceForm.h"

#include "ui/common/PhraseLabel.h"
#include "ui/common/PictureButton.h"
#include "ui/common/Resources.h"
#include "ui/share/LimitedTextEdit.h"
#include "ui/share/Prompt.h"

#include <QBoxLayout>
#include <QComboBox>
#include <QLabel>
#include <QRadioButton>
#include <QStyle>

namespace {

constexpr int kWidth = 220;
constexpr int kLineHeight = 28;
constexpr int kDescriptionHeight = 126;
constexpr int kGap = 10;

QString picturePath(const QString& name)
{
    return "ShareView/pic/" + name;
}

// The stretch pushes the two widgets to opposite edges. The row has no parent yet, so the caller
// must add it to a layout.
QHBoxLayout* rowOf(QWidget* left, QWidget* right)
{
    auto* row = new QHBoxLayout;
    row->addWidget(left);
    row->addStretch();
    row->addWidget(right);
    return row;
}

QString textOf(const QTextEdit* field)
{
    return field ? field->toPlainText() : QString();
}

} // namespace

CServiceForm::CServiceForm(QWidget* parent, const SService& service)
    : QWidget(parent), m_pColumn(new QVBoxLayout(this)), m_pMessage(new CPhraseLabel(this))
{
    setObjectName("shareWidget");
    setFixedWidth(kWidth);
    m_pColumn->setContentsMargins({});
    m_pColumn->setSpacing(0);
    m_pColumn->addWidget(resources::pictureLabel(this, service.picture + QString("Caption"),
                                                 picturePath(QString("txt_%1.png").arg(service.picture)),
                                                 parent->windowTitle()));
    m_pColumn->addSpacing(kGap);

    // A limit for tags selects the full form: title, description, tags, albums and privacy. Other
    // services get the album box first, if they have one, then an optional title and the
    // description.
    if (service.tagsLimit > 0) {
        m_pTitle = addField("nameStr", true, tr("Title"), service.titleLimit, kLineHeight);
        addDescription(service, true);
        m_pTags = addField("labelStr", true, tr("Tags"), service.tagsLimit, kLineHeight);
        addAlbums(service);
        addPrivacy();
    } else {
        if (service.hasAlbums())
            addAlbums(service);
        if (service.titleLimit > 0)
            m_pTitle = addField("titleStr", true, tr("Title"), service.titleLimit, kLineHeight);
        // A description that stands without a title needs no caption to tell them apart.
        addDescription(service, service.titleLimit > 0);
    }
    addButtons();

    m_pMessage->setObjectName("messageLabel");
    m_pMessage->setAlignment(Qt::AlignCenter);
    // The height is reserved even while there is no message, so the form does not jump when one
    // appears.
    m_pMessage->setFixedHeight(48);
    m_pColumn->addWidget(m_pMessage);
    m_pColumn->addStretch();
}

online::SShareParam CServiceForm::getShareParam() const
{
    online::SShareParam fields;
    fields.description = textOf(m_pDescription);
    fields.title = textOf(m_pTitle);
    fields.tags = textOf(m_pTags);
    if (m_pAlbums) {
        // With no album selected the data is an invalid variant, which becomes an empty id.
        fields.albumId = m_pAlbums->currentData().toString();
        fields.albumName = m_pAlbums->currentText();
    }
    // Without the privacy choice, isPublic keeps the value that SShareParam starts with.
    if (m_pPrivate)
        fields.isPublic = m_pPrivate->isChecked() ? "0" : "1";
    return fields;
}

void CServiceForm::setAlbums(const QMap<QString, QString>& albums)
{
    m_pAlbums->clear();
    // The map is sorted by id, and so is the box. The first item added to the empty box becomes
    // the current one. The id travels as item data, since names may repeat.
    for (const auto& [id, name] : albums.asKeyValueRange())
        m_pAlbums->addItem(name, id);
}

void CServiceForm::addAlbum(const QString& id, const QString& name)
{
    // An id already listed only gets the new name, so no album appears twice. The current choice
    // stays as it was unless the box was empty.
    if (const int known = m_pAlbums->findData(id); known >= 0)
        m_pAlbums->setItemText(known, name);
    else
        m_pAlbums->addItem(name, id);
}

void CServiceForm::setBtnEnable(bool enabled)
{
    // Covers what button() has collected; the text fields stay editable.
    for (QPushButton* button : std::as_const(m_buttons))
        button->setEnabled(enabled);
}

void CServiceForm::showMessage(const QString& text, ETone tone)
{
    m_pMessage->setText(text);
    m_pMessage->setProperty("alarm", tone == ETone::Alarm);
    // A style sheet rule that tests a dynamic property is not applied again when the property
    // changes, so the label has to be polished anew.
    m_pMessage->style()->polish(m_pMessage);
}

QLabel* CServiceForm::caption(const QString& words)
{
    auto* label = new QLabel(words, this);
    label->setProperty("caption", true);
    label->setFixedSize(76, 20);
    return label;
}

// Creates a button, records it for setBtnEnable(), and forwards its click to the given signal of
// the form.
QPushButton* CServiceForm::button(const char* objectName, const QString& words, const QString& picture,
                                  void (CServiceForm::*clicked)())
{
    // The picture for "switchUser" has no suffix for the state at rest, unlike the others.
    const QString atRest = picture == "switchUser" ? "" : "_default";
    m_buttons << new CPictureButton(
        this, objectName, words,
        SButtonPictures::of(picturePath(picture), {atRest, "_hover", "_pressed", "_pressed", "_disabled"}));
    connect(m_buttons.last(), &QPushButton::clicked, this, clicked);
    return m_buttons.last();
}

QTextEdit* CServiceForm::addField(const char* objectName, bool captioned, const QString& words, int limit, int height)
{
    using enum CLimitedTextEdit::ELines;
    // The height also decides the kind of field: 28 gives a single unwrapped line, while 126 for
    // the description gives wrapped text.
    auto* field = new CLimitedTextEdit(this, objectName, limit, height == kLineHeight ? One : Several);
    // Set even when no caption is drawn, so that a screen reader can still name the field.
    field->setAccessibleName(words);
    field->setFixedSize(kWidth, height);
    if (captioned)
        m_pColumn->addWidget(caption(words));
    m_pColumn->addWidget(field);
    m_pColumn->addSpacing(kGap);
    return field;
}

void CServiceForm::addDescription(const SService& service, bool captioned)
{
    m_pDescription =
        addField("descriptionStr", captioned, tr("Description"), service.descriptionLimit, kDescriptionHeight);
    // The prompt is not part of the text, so an untouched description is still read as empty.
    setPrompt(m_pDescription, tr("share photo"));
}

void CServiceForm::addAlbums(const SService& service)
{
    const bool isFacebook = service.type == online::kFacebook;
    m_pAlbums = new QComboBox(this);
    m_pAlbums->setObjectName(isFacebook ? "photoAbulmQCTB" : "albumComboBox");
    m_pAlbums->setAccessibleName(tr("Album"));
    m_pAlbums->setFixedSize(136, kLineHeight);

    QLabel* label = caption(tr("Album"));
    // With a create button, the box shares its row with that button and the caption moves above.
    // Otherwise caption and box fit side by side: 76 + 136 = 212 of the 220 pixels.
    if (service.albums == SService::EAlbums::ListAndCreate) {
        m_pColumn->addWidget(label);
        m_pColumn->addLayout(
            rowOf(m_pAlbums, button("newAlbumBut", tr("New album"), "newAlbum", &CServiceForm::newAlbumClicked)));
    } else {
        m_pColumn->addLayout(rowOf(label, m_pAlbums));
    }
    m_pColumn->addSpacing(kGap);
}

void CServiceForm::addPrivacy()
{
    auto* row = new QHBoxLayout;
    row->addWidget(caption(tr("Privacy")));
    const auto addChoice = [&](const char* objectName, const QString& words) {
        auto* choice = new QRadioButton(words, this);
        choice->setObjectName(objectName);
        row->addStretch();
        row->addWidget(choice);
        return choice;
    };
    m_pPrivate = addChoice("privateRadioButton", tr("Private"));
    // Private is the starting choice, so a user who ignores the question sends "0" for isPublic.
    m_pPrivate->setChecked(true);
    // Radio buttons with the same parent exclude each other, so choosing this one unchecks
    // m_pPrivate, and no second pointer is needed.
    addChoice("publicRadioButton", tr("Public"));
    m_pColumn->addLayout(row);
    m_pColumn->addSpacing(kGap);
}

void CServiceForm::addButtons()
{
    m_pColumn->addSpacing(4);
    m_pColumn->addLayout(
        rowOf(button("shareBut", tr("Share"), "share", &CServiceForm::shareClicked),
              button("cancelButton", tr("Switch user"), "switchUser", &CServiceForm::switchUserClicked)));
}
