#pragma once

#include <QWidget>

class QLabel;

/// The first page of the tab container: the facts of a picture under a sign of its file format.
class CFileInfoPage : public QWidget
{
    Q_OBJECT

public:
    explicit CFileInfoPage(QWidget* parent);

    /// The arguments are those of `showPictureFacts`; empty ones clear the page.
    void setExifValue(const QStringList& exif, const QString& path, const QString& dimensions, int kind);

private:
    QWidget* createHeader();
    QWidget* createRows();

    QLabel* m_pFileIcon = nullptr;
};
