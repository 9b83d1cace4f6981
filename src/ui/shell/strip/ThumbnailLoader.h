#pragma once

#include <QHash>
#include <QPointer>
#include <QTimer>

class ActionLabel;
class CThumbnailStrip;

/// Asks the processing client for the strip's thumbnails, one at a time and those in view first. It works in
/// passes: each starts when the view changes and ends after two stripfuls, so that a folder of thousands costs only
/// what the user looks at.
class CThumbnailLoader : public QObject
{
    Q_OBJECT

public:
    explicit CThumbnailLoader(CThumbnailStrip* strip);

    /// While paused nothing is requested; answers are still taken.
    void setPaused(bool paused);
    /// Reads the thumbnail of a file that has been written again, if it is in the strip under any name.
    void reload(const QString& path);

private:
    void onScroolBarChange();
    void iconTimerLoop();
    void onIPClientUpdateIcon(int cmdId, const QImage& image, int error, int sourceWidth, int sourceHeight);
    ActionLabel* takeNextWanted();

    CThumbnailStrip* m_pStrip;
    QTimer m_iconTimer;
    QList<QPointer<ActionLabel>> m_listIconQueue;
    /// By command id. An answer for an item that has been removed since finds a null pointer.
    QHash<int, QPointer<ActionLabel>> m_requests;
    int m_iNextIconId;
    bool m_bPaused = false;
};
