#pragma once

class QImage;

namespace artwork {

/// A balloon over a mountain lake, as a square in Format_RGB32. It has lights, shadows and every hue, so that each
/// look has something to change, and shapes bold enough for 70 pixels.
QImage drawScene(int side);

} // namespace artwork
