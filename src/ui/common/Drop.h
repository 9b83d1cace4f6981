#pragma once

class QDropEvent;

/// Accepts what is dragged over a widget or dropped on it. What comes from another program is only ever copied: it may
/// delete a file that it believes to have been moved.
void acceptDrop(QDropEvent* event);
