#pragma once

#include "ui/common/FramelessDialog.h"

class QCheckBox;
class QComboBox;

/// The first-run guide. OK stores the JPEG quality and the precision; its check box is stored at every click.
/// Nothing in the window opens it.
class CStartGuide : public CFramelessDialog
{
    Q_OBJECT

public:
    explicit CStartGuide(QWidget* parent);

    /// Shows the stored values.
    void initValue();

private:
    void onOk();

    QComboBox* m_pQualityBox;
    QComboBox* m_pPrecisionBox;
    QCheckBox* m_pCheckBox;
};
