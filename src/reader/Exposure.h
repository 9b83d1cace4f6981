#pragma once

namespace reader {

/// Cameras count exposures in stops, and photographers know them by rounded names: a power of two such as 1/64 s is
/// called 1/60 s. Any other number stays as it is.
float usualExposure(float seconds);

} // namespace reader
