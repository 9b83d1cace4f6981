#include "codec/formats/Writers.h"

#include <stdexcept>

namespace codec {

QByteArray encodeJpeg(const SWriting& /*writing*/)
{
    throw std::runtime_error("to be written");
}

} // namespace codec
