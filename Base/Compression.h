#pragma once

#include <string>
#include <string_view>

// Packing of whole texts, at the usual level.
namespace Base::Compression {

std::string Gzip(std::string_view bytes);
// Raw: without header and checksum.
std::string Deflate(std::string_view bytes);

}  // namespace Base::Compression
