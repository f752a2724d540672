#pragma once

#include "Libraries/Corbel.V6/Streams/IStream.h"

namespace Corbel::V6 {

// Talks to one transport connection for the innermost node of a chain. That calls the reads and writes only after a
// start, one of each at a time, and drops what comes after their cancellation. Stop may come several times, and after a
// start that never ended.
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
    // The streams come back started.
    virtual Task<Ref<IStream<T>>> Connect(CancellationToken token) = 0;
    // Goes on with the session of the connection before.
    virtual Task<Ref<IStream<T>>> Reconnect(CancellationToken token) = 0;
    // Whether the current connection can serve on in place of a new one.
    virtual Task<bool> Reuse(CancellationToken token) = 0;
};

}  // namespace Corbel::V6
