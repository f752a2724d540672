#pragma once

#include <string>
#include <string_view>

// Packing of whole texts, at the usual level.
namespace Base::Compression {

std::string Gzip(std::string_view bytes);
// The packed bytes have neither a header nor a checksum.
std::string Deflate(std::string_view bytes);

// Protocols leave out these bytes, with which every packed message ends, and so does DeflateMessage(). Append them
// before unpacking.
inline constexpr std::string_view MessageEnd("\0\0\xFF\xFF", 4);
std::string DeflateMessage(std::string_view bytes);

}  // namespace Base::Compression
