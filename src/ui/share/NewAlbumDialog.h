#pragma once

#include "ui/common/FramelessDialog.h"

class QTextEdit;

/// Asks for the name of a new album: run `exec()`, and read the name if it was accepted.
class CNewAlbumDialog : public CFramelessDialog
{
    Q_OBJECT

public:
    explicit CNewAlbumDialog(QWidget* parent);

    [[nodiscard]] QString getAlbumName() const;

private:
    QTextEdit* m_pName;
};
