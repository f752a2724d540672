#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>

struct z_stream_s;

namespace Base {

// Unpacks raw deflate. Each message may refer to what came out of those before, until Reset().
class Inflater {
public:
    Inflater();
    ~Inflater();

    // One whole message. What follows a final block is padding; the next message goes on all the same. Throws an
    // IoError for damaged bytes, or if more than `limit` would come out; then only Reset() helps.
    std::string Inflate(std::string_view message, std::size_t limit);
    void Reset();

private:
    const std::unique_ptr<z_stream_s> _stream;
};

}  // namespace Base
