#include "codec/formats/Writers.h"

#include <stdexcept>

namespace codec {

QByteArray encodeBmp(const SWriting& /*writing*/)
{
    throw std::runtime_error("to be written");
}

} // namespace codec
