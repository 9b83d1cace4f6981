#pragma once

namespace platform {

/// Lets the program go on when nobody reads its output any more, when a file would outgrow the user's limit on their
/// size (`ulimit -f`), and when it was started without standard streams. Programs that it starts are not affected. To
/// be called before any file is opened.
void outliveStandardStreams();

} // namespace platform
