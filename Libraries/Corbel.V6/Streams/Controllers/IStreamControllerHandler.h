#pragma once

#include "Base/Cancellation.h"
#include "Libraries/Corbel.V6/Utils/IDisposableAsync.h"

namespace Corbel::V6 {

// Lets a protocol handler write to both sides of its node.
template <class T>
class IStreamControllerContext {
public:
    virtual ~IStreamControllerContext() = default;
    // Writes an item towards the transport, after those that were passed before it. Ends when the item is written.
    virtual Task<> WriteToNextNodeAsync(T item, CancellationToken token) = 0;
    // Queues an item for the readers, and ends at once.
    virtual Task<> WriteToPreviousNodeAsync(T item, CancellationToken token) = 0;
    // Reports a fatal error, with which all further reads fail.
    virtual void FireException(std::exception_ptr exception) = 0;
};

// A protocol between a stream's callers and the node below: it gets what either side sends, one item at a time and in
// order, and passes on what it wants to.
template <class T>
class IStreamControllerHandler : public IDisposableAsync {
public:
    // Called once, before all other functions.
    virtual void Registered(Ref<IStreamControllerContext<T>> context) = 0;
    // Called when the node below has started and is being read, so a handshake can wait for its answer here.
    virtual Task<> Start(CancellationToken token) = 0;
    virtual Task<> BeforeStreamStop(bool graceful) = 0;
    virtual Task<> AfterStreamStop(bool graceful) = 0;
    virtual Task<> HandleWriteAsync(T item, CancellationToken token) = 0;
    virtual Task<> HandleReadAsync(T item) = 0;
};

}  // namespace Corbel::V6
