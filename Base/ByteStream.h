#pragma once

#include <string>

#include "Base/Cancellation.h"

namespace Base {

// A connection that carries bytes both ways, for one reader beside one writer. Errors are IoErrors. Who awaits them on
// a TaskRunner comes back to it, others go on upon a worker.
class IByteStream {
public:
    virtual ~IByteStream() = default;

    // What is there, at least a byte; empty when the other side has ended. A cancelled read loses nothing.
    virtual Task<std::string> ReadSome(CancellationToken token = {}) = 0;
    // All of it, or an error. Cancelled when a part is out already, it closes the connection.
    virtual Task<> Write(std::string bytes, CancellationToken token = {}) = 0;
    // From any thread, any number of times. Ends what is open with an error.
    virtual void Close() = 0;
};

}  // namespace Base
