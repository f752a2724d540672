#include "Base/Compression.h"

#include <zlib.h>

#include "Base/Errors.h"
#include "Base/Numbers.h"

namespace Base::Compression {

// `windowBits` is the size of zlib's window. Its sign, or 16 added to it, also chooses the header that zlib writes.
// `flush` says how the stream ends.
static std::string Pack(std::string_view bytes, int windowBits, int flush = Z_FINISH) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, windowBits, 8, Z_DEFAULT_STRATEGY) != Z_OK) {
        throw IoError("There is no memory to pack " + std::to_string(bytes.size()) + " bytes.");
    }
    constexpr int sizeOfFlush = 16;  // at most
    std::string packed(deflateBound(&stream, bytes.size()) + sizeOfFlush, '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = Narrow<uInt>(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = Narrow<uInt>(packed.size());
    deflate(&stream, flush);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

std::string Gzip(std::string_view bytes) {
    return Pack(bytes, MAX_WBITS + 16);
}

std::string Deflate(std::string_view bytes) {
    return Pack(bytes, -MAX_WBITS);
}

std::string DeflateMessage(std::string_view bytes) {
    auto packed = Pack(bytes, -MAX_WBITS, Z_SYNC_FLUSH);
    packed.resize(packed.size() - MessageEnd.size());
    return packed;
}

}  // namespace Base::Compression
