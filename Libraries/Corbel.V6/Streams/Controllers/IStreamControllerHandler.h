#pragma once

#include "Base/Cancellation.h"
#include "Libraries/Corbel.V6/Utils/IDisposableAsync.h"

namespace Corbel::V6 {

// How a protocol handler reaches both sides of its node.
template <class T>
class IStreamControllerContext {
public:
    virtual ~IStreamControllerContext() = default;
    // Towards the transport, one after the other. Ends when the item is written.
    virtual Task<> WriteToNextNodeAsync(T item, CancellationToken token) = 0;
    // To the readers. Ends at once.
    virtual Task<> WriteToPreviousNodeAsync(T item, CancellationToken token) = 0;
    // A fatal error: reading ends with it.
    virtual void FireException(std::exception_ptr exception) = 0;
};

// A protocol between a stream's callers and the node below: it gets what either side sends, one item at a time and in
// order, and passes on what it wants to.
template <class T>
class IStreamControllerHandler : public IDisposableAsync {
public:
    // Before all others, once.
    virtual void Registered(Ref<IStreamControllerContext<T>> context) = 0;
    // When the node below runs and both sides are served, so a handshake can wait for its answer here.
    virtual Task<> Start(CancellationToken token) = 0;
    virtual Task<> BeforeStreamStop(bool graceful) = 0;
    virtual Task<> AfterStreamStop(bool graceful) = 0;
    virtual Task<> HandleWriteAsync(T item, CancellationToken token) = 0;
    virtual Task<> HandleReadAsync(T item) = 0;
};

}  // namespace Corbel::V6
