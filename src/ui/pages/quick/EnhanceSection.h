#pragma once

#include "ui/adjust/AdjustPanel.h"

class CPictureButton;

/// The three strengths of automatic enhancement on the quick-adjust page. The button of the strength in
/// force is checked and cannot be clicked again.
class CEnhanceSection : public QObject
{
    Q_OBJECT

public:
    /// Fills the body of `section`, which becomes its parent.
    CEnhanceSection(const SAdjustContext& context, const SSection& section, int group);

    void resetInterface();

private:
    void onPhotoEnhanceProcess(int level);
    void onResetImageEnhancement();
    void apply(int level);
    void show(int level);

    const SAdjustContext& m_context;
    QPushButton* m_pResetButton;
    std::vector<CPictureButton*> m_buttons;
    int m_level = 0;
};
