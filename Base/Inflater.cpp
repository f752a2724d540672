/*
 * Unpacks raw deflate with one zlib stream that lives across calls, so a message can copy from the
 * text of earlier ones. The output is gathered in pieces, and the limit is checked before a piece
 * is kept.
 */
#include "Base/Inflater.h"

#include <zlib.h>

#include "Base/Errors.h"
#include "Base/Numbers.h"

namespace Base {

Inflater::Inflater() : _stream(std::make_unique<z_stream>()) {
    // The negative window size selects raw deflate, without header or checksum.
    if (inflateInit2(_stream.get(), -MAX_WBITS) != Z_OK) {
        throw IoError("There is no memory to unpack messages.");
    }
}

Inflater::~Inflater() {
    inflateEnd(_stream.get());
}

std::string Inflater::Inflate(std::string_view message, std::size_t limit) {
    _stream->next_in = reinterpret_cast<Bytef*>(const_cast<char*>(message.data()));
    _stream->avail_in = Narrow<uInt>(message.size());
    std::string result;
    Bytef piece[16 << 10];
    do {
        _stream->next_out = piece;
        _stream->avail_out = sizeof(piece);
        auto status = inflate(_stream.get(), Z_SYNC_FLUSH);
        // Z_BUF_ERROR only means that no progress was possible, as when the output ended exactly
        // with a full piece.
        if (status != Z_OK && status != Z_STREAM_END && status != Z_BUF_ERROR) {
            throw IoError("A packed message is damaged.");
        }
        auto size = sizeof(piece) - _stream->avail_out;
        if (result.size() + size > limit) {
            throw IoError("A packed message is too long.");
        }
        result.append(reinterpret_cast<char*>(piece), size);
        if (status == Z_STREAM_END) {
            // The next message begins a new stream, but may still refer to the text of the old one.
            Bytef window[1 << MAX_WBITS];
            uInt windowSize = 0;
            // Read before the reset, which empties the window.
            inflateGetDictionary(_stream.get(), window, &windowSize);
            inflateReset(_stream.get());
            inflateSetDictionary(_stream.get(), window, windowSize);
            break;
        }
        // If the piece is full, more may be waiting.
    } while (_stream->avail_out == 0);
    return result;
}

void Inflater::Reset() {
    inflateReset(_stream.get());
}

}  // namespace Base
