#pragma once

namespace test {

/// Lets OpenCV's parallel loops run on threads that the thread sanitizer can see. It cannot see how OpenCV's own pool
/// synchronises, and would report races where there are none. Call it before any loop has run.
void useVisibleThreads();

} // namespace test
