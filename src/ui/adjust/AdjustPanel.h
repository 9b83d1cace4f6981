#pragma once

#include "ui/adjust/AdjustContext.h"

#include <QImage>
#include <QWidget>

class CColorGroup;
class CColorPicker;
class CCurveWidget;
class CHistogram;
class CSliderGroup;
class CSliderRow;
class CToneGroup;
class QPushButton;
class QScrollArea;
class QVBoxLayout;

/// A title in a panel's column, and the body under it.
struct SSection
{
    QPushButton* title = nullptr;
    QWidget* body = nullptr;
    /// The body's layout. Its first line holds the reset button, where there is one.
    QVBoxLayout* layout = nullptr;
    QPushButton* reset = nullptr;
};

/// What the quick, fine, HDR and develop panels have in common: a scrolling column with the histogram
/// and the six slider sections, white balance, the tone curve and the undo history. A panel is a table,
/// sections of its own and a way of folding. GUI thread only; see docs/adjustment-panels.md.
class CAdjustPanel : public QWidget
{
    Q_OBJECT

public:
    /// True when nothing is left to undo afterwards.
    bool undo() { return m_history.undo(); }
    /// True when nothing is left to redo afterwards.
    bool redo() { return m_history.redo(); }

    /// Whether the picture has changes from this panel that are not saved.
    bool isImageParamChanged() const { return m_bImageParamChanged; }
    /// Also hands the value to the main window's modified mark.
    void setImageParamChanged(bool changed);

    /// The picture last given to onUpdateBackgroundImg().
    const QImage& smallPreview() const { return m_smallPreviewImg; }
    QScrollArea* scrollArea() const { return m_pScrollArea; }

public slots:
    /// Takes a small preview for the histogram and the view's background; an empty one clears them.
    virtual void onUpdateBackgroundImg(int cmdId, const QImage& image);
    /// Sets the white balance that makes a picked colour grey, as one step of the history.
    void onSetRGB(QRgb color);
    /// Sets a white balance given in slider units, as one step of the history.
    void onSetTempAndTint(int temperature, int tint);
    /// Disarms the colour picker, here and in the view.
    void setMousePickerEnabled();

protected:
    /// `table`, `host` and `view` must outlive the panel. All sections start folded.
    CAdjustPanel(QWidget* parent, IShellHost* host, CRenderViewWidget* view, const SPanelTable& table);
    ~CAdjustPanel() override;

    enum class EPlace {
        AboveSliders,
        BelowSliders,
    };

    /// Adds a folded section with an empty body, after those added to the same place before it.
    SSection addSection(const SPanelSection& spec, EPlace place);
    /// Lets each title fold its own slider section, scrolling to one that opens out of sight.
    void foldFreely();

    /// Shows the defaults in the six slider sections. Nothing is sent or recorded.
    virtual void resetInterface();
    /// Empties the history and disarms the picker, without a word to the main window.
    void forgetEdits();
    /// Tells the main window that the picture has changes to save, and to apply before leaving the page.
    virtual void markChanged();
    void clearImageParamChanged() { m_bImageParamChanged = false; }

    const SAdjustContext& context() const { return m_context; }
    /// The scroll area's widget, which holds every title and body.
    QWidget* content() const { return m_pContent; }
    const SSection& histogramSection() const { return m_histogramSection; }
    const SSection& section(ESection which) const { return m_sections[static_cast<int>(which)]; }
    const std::array<SSection, kSectionCount>& sliderSections() const { return m_sections; }
    CSliderRow& row(EControl control) const { return *m_rows[static_cast<int>(control)]; }
    CHistogram& histogram() const { return *m_pHistogram; }
    CCurveWidget& curve() const { return *m_pCurveWidget; }
    CToneGroup& toneGroup() const { return *m_pToneGroup; }

    /// A press on the background commits whatever was typed.
    void mousePressEvent(QMouseEvent* event) override;

private:
    void createColumn();
    void createHistogramSection();
    void createSliderSection(ESection which);
    std::vector<CSliderRow*> createRows(ESection which);
    CSliderGroup* createGroup(ESection which, const std::vector<CSliderRow*>& rows);
    CSliderGroup* createToneGroup(int number, const std::vector<CSliderRow*>& rows);
    CSliderGroup* createColorGroup(int number, const std::vector<CSliderRow*>& rows);
    SSection insertSection(const SPanelSection& spec, int position);
    void autoScroll(const SSection& section, bool open);

    CUndoHistory m_history;
    SAdjustContext m_context;

    QScrollArea* m_pScrollArea = nullptr;
    QWidget* m_pContent = nullptr;
    QVBoxLayout* m_pColumn = nullptr;
    int m_sectionsAboveSliders = 0;
    SSection m_histogramSection;
    std::array<SSection, kSectionCount> m_sections;
    std::array<CSliderRow*, kControlCount> m_rows{};
    std::vector<CSliderGroup*> m_groups;
    CToneGroup* m_pToneGroup = nullptr;
    CColorGroup* m_pColorGroup = nullptr;
    CColorPicker* m_pPicker = nullptr;
    CCurveWidget* m_pCurveWidget = nullptr;
    CHistogram* m_pHistogram = nullptr;

    QImage m_smallPreviewImg;
    bool m_bImageParamChanged = false;
};
