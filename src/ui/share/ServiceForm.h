#pragma once

#include "ui/share/Services.h"

#include <QMap>
#include <QWidget>

class QBoxLayout;
class QComboBox;
class QLabel;
class QPushButton;
class QRadioButton;
class QTextEdit;

/// What a signed-in user fills in for one service: the fields that the service has, the buttons and the message line.
class CServiceForm : public QWidget
{
    Q_OBJECT

public:
    enum class ETone { Plain, Alarm };

    CServiceForm(QWidget* parent, const SService& service);

    [[nodiscard]] online::SShareParam getShareParam() const;
    /// Names by id.
    void setAlbums(const QMap<QString, QString>& albums);
    void addAlbum(const QString& id, const QString& name);

    void setBtnEnable(bool enabled);
    void showMessage(const QString& text, ETone tone = ETone::Plain);

signals:
    void shareClicked();
    void switchUserClicked();
    void newAlbumClicked();

private:
    QLabel* caption(const QString& words);
    QPushButton* button(const char* objectName, const QString& words, const QString& picture,
                        void (CServiceForm::*clicked)());
    QTextEdit* addField(const char* objectName, bool captioned, const QString& words, int limit, int height);
    void addDescription(const SService& service, bool captioned);
    void addAlbums(const SService& service);
    void addPrivacy();
    void addButtons();

    QBoxLayout* m_pColumn;
    QTextEdit* m_pDescription = nullptr;
    QLabel* m_pMessage;
    QList<QPushButton*> m_buttons;
    // Null for a service without them.
    QTextEdit* m_pTitle = nullptr;
    QTextEdit* m_pTags = nullptr;
    QComboBox* m_pAlbums = nullptr;
    QRadioButton* m_pPrivate = nullptr;
};
