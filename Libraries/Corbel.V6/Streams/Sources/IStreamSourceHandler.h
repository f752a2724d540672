#pragma once

#include "Libraries/Corbel.V6/Streams/IStream.h"

namespace Corbel::V6 {

// Talks to one transport connection for the innermost node of a chain. The node reads and writes only after a start,
// one of each at a time, and drops what a read returns after its cancellation. It may call Stop several times, also if
// the start hasn't ended.
template <class T>
class IStreamSourceHandler : public IDisposableAsync {
public:
    virtual Task<> Start(CancellationToken token) = 0;
    virtual Task<> Stop(bool graceful) = 0;
    virtual Task<T> ReadAsync(CancellationToken token) = 0;
    virtual Task<> WriteAsync(T item, CancellationToken token) = 0;
};

// Opens connections for the innermost node of a restartable chain.
template <class T>
class IRestartableStreamSourceHandler {
public:
    virtual ~IRestartableStreamSourceHandler() = default;
    // Returns a stream that is already started.
    virtual Task<Ref<IStream<T>>> Connect(CancellationToken token) = 0;
    // Continues the session of the previous connection.
    virtual Task<Ref<IStream<T>>> Reconnect(CancellationToken token) = 0;
    // Tries to go on with the current connection. Returns false if a new one is needed.
    virtual Task<bool> Reuse(CancellationToken token) = 0;
};

}  // namespace Corbel::V6
