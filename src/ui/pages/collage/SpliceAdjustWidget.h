#pragma once

#include <QWidget>

class CSpliceTemplate;
class CSpliceView;
class QGridLayout;

/// The panel of the collage page: the background colours and the catalogue of templates.
class CSpliceAdjustWidget : public QWidget
{
    Q_OBJECT

public:
    CSpliceAdjustWidget(QWidget* parent, CSpliceView* view);

    /// Nothing is chosen, and the canvas forgets its collage.
    void initSpliceParam();
    /// Chooses the first template.
    void showTemplate();

private:
    /// A set of choices of which one is current.
    struct SChoices
    {
        QList<CSpliceTemplate*> buttons;
        int current = 0;

        void choose(int position, bool highlighted = true);
    };

    void initSpliceTemplate(QGridLayout& grid);
    void addSwatches(QGridLayout& grid);
    void addTemplates(QGridLayout& grid);
    void loadTemplate(int position);
    void onUpdateTemplate(int position);
    void onUpdateBackTexture(int position);

    CSpliceView* m_pView;
    SChoices m_templates;
    SChoices m_swatches;
};
