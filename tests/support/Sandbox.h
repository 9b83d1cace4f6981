#pragma once

#include <QTemporaryDir>

namespace test {

/// Makes this process run as if installed in the staged tree, without a display. Call it before QApplication.
void enterStage();

/// An empty home folder, with the settings, cache and runtime folders in it, for as long as this lives.
class CTemporaryHome
{
public:
    CTemporaryHome();

private:
    QTemporaryDir m_folder;
};

} // namespace test
