#pragma once

#include "Base/Subscription.h"
#include "Libraries/Corbel.V6/Streams/IStream.h"
#include "Libraries/Corbel.V6/Subscriptions/ISubscription.h"

namespace Corbel::V6 {

// A stream that is written, and that hands what it reads to subscriptions. These may come at any time and from any
// thread, and outlast stops and restarts.
template <class TMessage>
class ISubscribableStream : public IDisposableAsync {
public:
    virtual Task<> Start(CancellationToken token) = 0;
    virtual Task<> Stop(bool graceful) = 0;
    virtual Task<> WriteAsync(TMessage message, CancellationToken token) = 0;
    // Those who confirm their messages are alone with their payload type: throws an InvalidOperationError otherwise.
    [[nodiscard]] virtual Subscription Subscribe(Ref<ISubscription<TMessage>> subscription, bool withConfirmation) = 0;
};

// Gets what finds no subscription, and what went wrong.
template <class TMessage>
class ISubscribableStreamHandler {
public:
    virtual ~ISubscribableStreamHandler() = default;
    virtual Task<> HandleError(std::exception_ptr exception) = 0;
    virtual Task<> OnUnsubscribedMessageReceived(TMessage message) = 0;
};

}  // namespace Corbel::V6
