#pragma once

#include <QByteArray>

namespace test {

/// How a colour profile says what its numbers mean.
enum class EProfile {
    Matrix,
    /// A table of 16-bit numbers.
    Table,
    /// As `Matrix`, and again in a table of floating point, by which every colour is black.
    FloatTable,
    Grey,
    /// From one colour space to another, as no picture should have it.
    Link,
};

/// A small one, nearly sRGB.
QByteArray profileOf(EProfile kind);

} // namespace test
