#pragma once

#include "ui/common/ToolTab.h"
#include "ui/shell/commands/Command.h"

#include <QKeySequence>

#include <span>

enum class EPlace {
    /// The action exists and follows the window's state, but nothing shows it and its key has no effect.
    Nowhere,
    FileMenu,
    EditMenu,
    ViewMenu,
    WindowMenu,
    HelpMenu,
    ModuleBar,
    FileBar,
    /// Left and right of the zoom slider.
    StatusBar,
    StatusBarEnd,
};

/// One action. The rows of a place stand in the order in which it shows them.
struct SActionRow
{
    ECommand command;
    const char* name;
    /// Also the tool tip. On a tool bar it ends in two spaces and the key, which a menu leaves out.
    const char* text = "";
    /// Two actions with one key would cancel each other, so of a command's twins only the menu's has it.
    const char* key = "";
    QKeySequence::StandardKey standardKey = QKeySequence::UnknownKey;
    /// Names in the folder "ToolBar", without ".png".
    const char* picture = nullptr;
    const char* offPicture = nullptr;
    bool startsGroup = false;
};

struct SPlaceRows
{
    EPlace place;
    std::span<const SActionRow> rows;
};

/// The checkable action that leads to a tool page.
struct SModuleRow
{
    EToolTab tab;
    const char* name;
    const char* picture;
    /// The words in the picture.
    const char* caption;
    bool placed = true;
};

std::span<const SPlaceRows> actionTable();
std::span<const SModuleRow> moduleTable();
