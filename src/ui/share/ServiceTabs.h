#pragma once

#include <QSet>
#include <QTabWidget>

class CServiceTab;

/// The seven services' pages, below a row of picture tabs.
class CServiceTabs : public QTabWidget
{
    Q_OBJECT

public:
    explicit CServiceTabs(QWidget* parent);

    [[nodiscard]] CServiceTab& tab(int index) const;

private:
    /// Disables every page but those that are waiting for the web API; with none waiting, all are enabled.
    void setShareTabEnabled(int index, bool othersEnabled);

    QSet<int> m_waiting;
};
