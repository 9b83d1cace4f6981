#pragma once

#include <QDialog>

class QComboBox;

/// The preferences: JPEG quality and processing precision. It reads the settings file; its owner stores the choices.
/// The colour-management and start-up sections are hidden, and their values pass through unchanged.
class CSettingsDlg : public QDialog
{
    Q_OBJECT

public:
    explicit CSettingsDlg(QWidget* parent);

    /// Shows the stored values.
    void initValue();
    /// What the precision box shows, confirmed or not.
    int getPrecisionModeValue() const;

signals:
    /// OK was pressed. Each number is an index of its box.
    void preferencesAccepted(int colorSpace, int intent, int quality, bool startupHidden, int precision);

public slots:
    void onAccept();
    void onClose();
    void closeDlg();
    /// However the dialog is dismissed, the choices go back to the stored ones.
    void reject() override;

private:
    QWidget* createColourSection();
    QWidget* createStartupSection();
    QLayout* createButtons();

    QComboBox* m_pQualityBox;
    QComboBox* m_pPrecisionBox;
    QComboBox* m_pColorSpaceBox;
    QComboBox* m_pIntentBox;
};
