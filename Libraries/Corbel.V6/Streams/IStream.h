#pragma once

#include "Base/Cancellation.h"
#include "Libraries/Corbel.V6/Utils/IDisposableAsync.h"
#include "Libraries/Corbel.V6/Utils/StoppedException.h"

namespace Corbel::V6 {

// Items that go both ways. A connection is a chain of these: a source that talks to the transport, and around it nodes
// that each own the one below, pass on what they don't change, and dispose it with themselves. One reads and one writes
// at a time, beside each other and beside a stop; Start, Stop and DisposeAsync are called one after the other.
template <class T>
class IStream : public IDisposableAsync {
public:
    // Ends when the stream can be read and written.
    virtual Task<> Start(CancellationToken token) = 0;
    // Gracefully it takes its leave of the other side first.
    virtual Task<> Stop(bool graceful) = 0;
    virtual Task<T> ReadAsync(CancellationToken token) = 0;
    // Ends when the node below has taken the item.
    virtual Task<> WriteAsync(T item, CancellationToken token) = 0;
};

// A loop that reads gives way after so many, as more may have come meanwhile: else nothing could stop it or write.
inline constexpr int ItemsInATurn = 16;

// One whose connection can be replaced while its callers stay as they are.
template <class T>
class IRestartableStream : public IStream<T> {
public:
    // Goes on with the session on a new connection.
    virtual Task<> Restart(CancellationToken token) = 0;
};

}  // namespace Corbel::V6
