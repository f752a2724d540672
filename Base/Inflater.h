#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>

struct z_stream_s;

namespace Base {

// Unpacks raw deflate. Each message may refer to the text of those before it, until Reset().
class Inflater {
public:
    Inflater();
    ~Inflater();

    // Unpacks one whole message. What follows its final block is ignored, and the next message can still be unpacked.
    // Throws an IoError if the bytes are damaged, or if the result would be larger than `limit`; after that, only
    // Reset() helps.
    std::string Inflate(std::string_view message, std::size_t limit);
    void Reset();

private:
    const std::unique_ptr<z_stream_s> _stream;
};

}  // namespace Base
