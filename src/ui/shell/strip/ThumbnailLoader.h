#pragma once

#include <QDateTime>
#include <QHash>
#include <QPointer>
#include <QTimer>

class ActionLabel;
class CThumbnailStrip;

/// Asks the processing client for the strip's thumbnails, one at a time and those in view first. It works in
/// passes: each starts when the view changes and ends after two stripfuls, so that a folder of thousands costs only
/// what the user looks at. Only the items near the view keep their large icons.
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

private:
    /// A request, and what its file was like then.
    struct SRequest
    {
        QPointer<ActionLabel> item;
        QDateTime changed;
        qint64 size = 0;

        bool isOutdated() const;
    };

    int quota() const;
    void onScroolBarChange();
    void iconTimerLoop();
    void onIPClientUpdateIcon(int cmdId, const QImage& image, int error, int sourceWidth, int sourceHeight);
    ActionLabel* takeNextWanted();
    bool isRequested(const ActionLabel* item) const;
    void dropFarIcons();
    void retryUnreadable();

    CThumbnailStrip* m_pStrip;
    QTimer m_iconTimer;
    QList<QPointer<ActionLabel>> m_listIconQueue;
    QPointer<ActionLabel> m_pFetched;
    /// By command id. An answer for an item that has been removed since finds a null pointer.
    QHash<int, SRequest> m_requests;
    /// Perhaps these are still being copied, so they are read again once their files have changed.
    QList<SRequest> m_unreadable;
    QTimer m_retryTimer;
    int m_iNextIconId;
    bool m_bPaused = false;
};
