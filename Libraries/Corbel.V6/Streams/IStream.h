#pragma once

#include "Base/Cancellation.h"
#include "Libraries/Corbel.V6/Utils/IDisposableAsync.h"
#include "Libraries/Corbel.V6/Utils/StoppedException.h"

namespace Corbel::V6 {

// A stream carries items in both directions. A connection is a chain of streams: a source that talks to the transport,
// and nodes around it. Each node owns the one below, passes on what it doesn't change, and disposes the one below with
// itself. There may be one read and one write at a time, beside each other and beside a stop; Start, Stop and
// DisposeAsync are called one after the other.
template <class T>
class IStream : public IDisposableAsync {
public:
    // Ends when the stream can be read and written.
    virtual Task<> Start(CancellationToken token) = 0;
    // If `graceful`, says goodbye to the other side first.
    virtual Task<> Stop(bool graceful) = 0;
    virtual Task<T> ReadAsync(CancellationToken token) = 0;
    // Ends when the node below has taken the item.
    virtual Task<> WriteAsync(T item, CancellationToken token) = 0;
};

// After this many items, a loop that reads lets the other work of its thread run. Otherwise a flood of items would keep
// callers from stopping the stream or writing to it.
inline constexpr int ItemsInATurn = 16;

// A stream whose connection can be replaced while its callers go on using it.
template <class T>
class IRestartableStream : public IStream<T> {
public:
    // Continues the session on a new connection.
    virtual Task<> Restart(CancellationToken token) = 0;
};

}  // namespace Corbel::V6
