#pragma once

/// The whole life of the editor. Returns the process's exit status: 0 also when another instance is running, or
/// when the updater has taken over.
int startup(int argc, char** argv);
