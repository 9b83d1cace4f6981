#pragma once

#include <QWidget>

class QLabel;

/// What a login window shows while it has no page: a picture with words below it.
class CLoginNotice : public QWidget
{
    Q_OBJECT

public:
    explicit CLoginNotice(QWidget* parent);

    /// `picture` is one of "ShareView/pic".
    void say(const QString& picture, const QString& heading, const QString& details = {});

private:
    QLabel* m_pPicture;
    QLabel* m_pHeading;
    QLabel* m_pDetails;
};
