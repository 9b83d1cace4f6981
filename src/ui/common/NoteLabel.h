#pragma once

#include "ui/common/Notes.h"
#include "ui/common/PhraseLabel.h"

/// A coloured sign with a sentence beside it.
class CNoteLabel : public CPhraseLabel
{
    Q_OBJECT

public:
    CNoteLabel(QWidget* parent, const QString& objectName, QSize size = {0, 0});

    /// `sign` is the name of a picture "Other/sign_*.png".
    void say(const QString& sign, const QString& words);
    /// Also takes the room that the note's dialog has for it.
    void say(ENote note);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QPixmap m_sign;
};
