/*
 * Offers three strengths of enhancement, of which at most one is in force. A click on a strength
 * or on reset goes to onPhotoEnhanceProcess(), which records a step and calls apply() to show the
 * level, queue the request and make the window wait. Undo and redo call apply() directly, so they
 * add no steps of their own.
 */
#include "ui/pages/quick/EnhanceSection.h"

#include "client/IPClient.h"
#include "ui/adjust/PanelWidgets.h"
#include "ui/common/PictureButton.h"
#include "ui/common/ShellHost.h"

#include <QBoxLayout>
#include <QVariant>

namespace {

// Must differ from each strength in kLevels, so that show() finds no button to check for it.
constexpr int kNoEnhancement = 0;

struct SLevel
{
    int strength;
    const char* button;
    const char* picture;
    const char* words;
};

// m_buttons is filled in this order, and show() pairs the two by index.
constexpr std::array kLevels{
    SLevel{30, "imageSeekButton", "FastAdjustTab/Seek", QT_TRANSLATE_NOOP("CEnhanceSection", "Subtle")},
    SLevel{50, "imageMiddleButton", "FastAdjustTab/Middle", QT_TRANSLATE_NOOP("CEnhanceSection", "Medium")},
    SLevel{70, "imageStrongButton", "FastAdjustTab/Strong", QT_TRANSLATE_NOOP("CEnhanceSection", "Strong")},
};

SButtonPictures picturesOf(const SLevel& level, bool inForce)
{
    SButtonPictures pictures = SButtonPictures::of(level.picture, {"", "_hover", "_pressed"});
    // It is disabled, but must not fade.
    if (inForce)
        pictures.disabled = pictures.pressed;
    return pictures;
}

} // namespace

CEnhanceSection::CEnhanceSection(const SAdjustContext& context, const SSection& section, int group)
    : QObject(section.body), m_context(context), m_pResetButton(section.reset)
{
    for (const SLevel& level : kLevels) {
        auto* button = new CPictureButton(section.body, level.button, tr(level.words), picturesOf(level, false));
        button->setCheckable(true);
        // `level` refers to an element of kLevels, which lasts as long as the program, so the
        // reference stays valid after the loop.
        connect(button, &QPushButton::clicked, this, [this, &level] { onPhotoEnhanceProcess(level.strength); });
        section.layout->addWidget(button, 0, Qt::AlignHCenter);
        section.layout->addSpacing(4);
        m_buttons.push_back(button);
    }
    m_buttons.front()->setProperty("group", group);
    panel::setWidgetProperty(m_buttons.front(), "resetBt", m_pResetButton);
    connect(m_pResetButton, &QPushButton::clicked, this, &CEnhanceSection::onResetImageEnhancement);
    // Naming `this` as the receiver ends the connection when the section is destroyed. The page is
    // tested because the signal carries a page number and may concern another one.
    connect(g_pClient, &ZOR::CIPClient::updatePreview, this, [this](int page, int, const QImage& image) {
        // The enhancement has failed, and none is in force.
        if (page == ZOR::kPageQuickAdjust && image.isNull())
            show(kNoEnhancement);
    });
}

void CEnhanceSection::resetInterface()
{
    show(kNoEnhancement);
}

// Recording enables Undo, so it comes before the wait, which disables it until the picture is there.
void CEnhanceSection::onPhotoEnhanceProcess(int level)
{
    // m_level is still the old strength here. Going from 30 to 70 records an undo to 30 and a redo
    // to 70.
    m_context.history.add({[this, before = m_level] { apply(before); }, [this, level] { apply(level); }});
    apply(level);
}

void CEnhanceSection::onResetImageEnhancement()
{
    onPhotoEnhanceProcess(kNoEnhancement);
}

void CEnhanceSection::apply(int level)
{
    show(level);
    m_context.pipeline.setValue(ZOR::kFastEnhance, level, ZOR::kCmdRender, ZOR::kQueued);
    m_context.host.showWaitMsg(ZOR::kCmdRender);
    m_context.markChanged();
}

void CEnhanceSection::show(int level)
{
    m_level = level;
    for (std::size_t index = 0; index < kLevels.size(); ++index) {
        // Level 50 checks and disables Medium, so it cannot be sent twice in a row by clicking.
        // Level 0 matches none and leaves all three enabled.
        const bool inForce = kLevels[index].strength == level;
        m_buttons[index]->setChecked(inForce);
        m_buttons[index]->setEnabled(!inForce);
        m_buttons[index]->setPictures(picturesOf(kLevels[index], inForce));
    }
    m_pResetButton->setEnabled(level != kNoEnhancement);
}
