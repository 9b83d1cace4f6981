#pragma once

#include "ui/common/Notes.h"
#include "ui/common/PhraseLabel.h"

/// A coloured sign with a sentence beside it.
class CNoteLabel : public CPhraseLabel
{
    Q_OBJECT

public:
    CNoteLabel(QWidget* parent, const QString& objectName, QSize size);

    /// `sign` is the name of a picture "Other/sign_*.png".
    void say(const QString& sign, const QString& words);
    void say(ENote note);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QPixmap m_sign;
};
