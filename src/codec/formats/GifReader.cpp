#include "codec/formats/Readers.h"

#include <stdexcept>

namespace codec {

SPicture readGif(const SReading& /*reading*/)
{
    throw std::runtime_error("to be written");
}

} // namespace codec
