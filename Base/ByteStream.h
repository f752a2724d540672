#pragma once

#include <string>

#include "Base/Cancellation.h"

namespace Base {

// A connection that carries bytes both ways, for one reader beside one writer. Errors are IoErrors. A coroutine that
// awaits it on a TaskRunner continues there, any other continues on a worker.
class IByteStream {
public:
    virtual ~IByteStream() = default;

    // Returns the bytes that have arrived, at least one; empty when the other side has ended. A cancelled read loses
    // nothing.
    virtual Task<std::string> ReadSome(CancellationToken token = {}) = 0;
    // Writes all bytes or throws. If it is cancelled when a part has already been sent, it closes the connection.
    virtual Task<> Write(std::string bytes, CancellationToken token = {}) = 0;
    // May be called from any thread, any number of times. Reads and writes in progress end with an error.
    virtual void Close() = 0;
};

}  // namespace Base
