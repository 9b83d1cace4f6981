#pragma once

#include "client/FileFacts.h"

#include <QDeadlineTimer>
#include <QHash>
#include <QPointer>
#include <QSet>
#include <QTimer>

class ActionLabel;
class CThumbnailStrip;

/// Asks the processing client for the strip's thumbnails, one at a time and those in view first. It works in
/// passes: each starts when the view changes and ends after two stripfuls, so that a folder of thousands costs only
/// what the user looks at. Only the items near the view keep their large icons.
///
/// It looks at no file itself. Of a folder that has stopped answering no more thumbnails are asked for until it
/// answers.
class CThumbnailLoader : public QObject
{
    Q_OBJECT

public:
    explicit CThumbnailLoader(CThumbnailStrip* strip);

    /// While paused nothing is requested; answers are still taken.
    void setPaused(bool paused);
    /// Reads the thumbnail of a file that has been written again, if it is in the strip under any name.
    void reload(const QString& path);
    /// Gets the large icon of an item that has lost it, before anything else.
    void fetchIcon(ActionLabel* item);

signals:
    void iconLoaded(ActionLabel* item);
    /// `fetchIcon` has found no file any more, or none that can be read.
    void iconLost(ActionLabel* item);

private:
    struct SRequest
    {
        QPointer<ActionLabel> item;
        QString folder;
        /// When to think that the folder has stopped answering.
        QDeadlineTimer deadline;
    };

    int quota() const;
    void onScroolBarChange();
    void iconTimerLoop();
    void onIPClientUpdateIcon(int cmdId, const QImage& image, int error, int sourceWidth, int sourceHeight);
    ActionLabel* takeNextWanted();
    bool isRequested(const ActionLabel* item) const;
    bool hasStopped(const QString& folder) const;
    void readAgain(ActionLabel* item);
    void dropFarIcons();
    void retryUnreadable();
    void readChanged(const QHash<QString, ZOR::SFileFacts>& files);

    CThumbnailStrip* m_pStrip;
    QTimer m_iconTimer;
    QList<QPointer<ActionLabel>> m_listIconQueue;
    QPointer<ActionLabel> m_pFetched;
    /// By command id. An answer for an item that has been removed since finds a null pointer.
    QHash<int, SRequest> m_requests;
    /// Perhaps these are still being copied, so they are read again once their files have changed.
    QList<QPointer<ActionLabel>> m_unreadable;
    /// The folders that are being looked at for that.
    QSet<QString> m_askedFolders;
    QTimer m_retryTimer;
    int m_iNextIconId;
    bool m_bPaused = false;
};
