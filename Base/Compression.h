#pragma once

#include <string>
#include <string_view>

// Packing of whole texts, at the usual level.
namespace Base::Compression {

std::string Gzip(std::string_view bytes);
// Raw: without header and checksum.
std::string Deflate(std::string_view bytes);

// The same for messages that protocols send without the end that all of them have. Append it before unpacking.
inline constexpr std::string_view MessageEnd("\0\0\xFF\xFF", 4);
std::string DeflateMessage(std::string_view bytes);

}  // namespace Base::Compression
