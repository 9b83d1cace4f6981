#pragma once

#include "ui/adjust/AdjustPanel.h"

class QCheckBox;
class QGridLayout;
class QLabel;
class QLineEdit;

/// The resize section of the quick-adjust page. Its boxes hold the width and height as the user sees the
/// picture, while the working picture and the steps of the history are unturned.
class CResizeSection : public QObject
{
    Q_OBJECT

public:
    /// Fills the body of `section`, which becomes its parent.
    CResizeSection(const SAdjustContext& context, const SSection& section);

    void resetInterface();
    /// Fills the boxes with the working size.
    void initResizeEditValue();
    /// Makes the working size, which a crop has changed, the one that Reset returns to.
    void startFromWorkingSize();
    /// Exchanges the two boxes if the picture has made a quarter turn since they were filled.
    void followRotation();

signals:
    /// The user resized the picture; its step is about to be recorded.
    void resized();

private:
    struct SState
    {
        /// Invalid until the first resize after a new picture or a crop.
        QSize size;
        bool ratioLocked = false;
        bool resized = false;
    };

    QLineEdit* addSizeRow(QGridLayout* grid, const char* label, const char* caption, const char* edit);
    void addChain(QGridLayout* grid);
    void onSetConstrainResize(bool keep);
    void onChainDisplay(bool on);
    void onResizeEditingFinished(QLineEdit* edit);
    void deriveOtherSide(const QLineEdit* given);
    void onResizeCurrentImage();
    void onResetResize();
    void resizeAndRecord(const SState& after);
    bool requestResize(QSize size);
    void replay(const SState& state);
    void finishResize(const SState& state);

    QSize workingSize() const;
    bool isQuarterTurned() const;
    void setSide(QLineEdit* edit, qint64 pixels);

    const SAdjustContext& m_context;
    QWidget* m_pBody;
    QPushButton* m_pResetButton;
    QLineEdit* m_pWidthEdit = nullptr;
    QLineEdit* m_pHeightEdit = nullptr;
    QCheckBox* m_pLockBox = nullptr;
    QLabel* m_pChainLabel = nullptr;

    SState m_state;
    QSize m_resizeBase;
    bool m_editsQuarterTurned = false;
    bool m_bTextChanged = false;
};
