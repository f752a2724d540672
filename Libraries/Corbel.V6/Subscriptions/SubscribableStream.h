#pragma once

#include "Base/TaskRunner.h"
#include "Libraries/Corbel.V6/Streams/IStream.h"
#include "Libraries/Corbel.V6/Subscriptions/SubscriptionRegistry.h"

namespace Corbel::V6 {

// Hears what a subscribable stream does with its messages.
template <class TMessage>
class ISubscribableStreamHandler {
public:
    virtual ~ISubscribableStreamHandler() = default;
    // Each message, before its subscriptions get it.
    virtual void OnMessageReceived(const TMessage& message) = 0;
    // Nobody has subscribed to its type.
    virtual void OnUnsubscribedMessage(const TMessage& message) = 0;
    // One subscription failed; the others get the message all the same.
    virtual void OnMessageHandlingFailed(const TMessage& message, const std::exception_ptr& exception) = 0;
    // Reading has failed, and goes on with the next start.
    virtual void OnTerminated(const std::exception_ptr& exception) = 0;
};

// Reads a stream by itself, and hands each message to the subscriptions of its payload type. They are called on their
// own runner, one message after the other; reading doesn't wait for them. The messages have a PayloadType().
template <class TMessage>
class SubscribableStream : public Object, public IDisposableAsync {
public:
    SubscribableStream(Ref<IStream<TMessage>> stream, Ref<SubscriptionRegistry<TMessage>> subscriptions,
                       Ref<TaskRunner> runner, Ref<ISubscribableStreamHandler<TMessage>> handler)
        : _stream(std::move(stream)),
          _subscriptions(std::move(subscriptions)),
          _runner(std::move(runner)),
          _handler(std::move(handler)) {}

    Task<> Start(CancellationToken token) {
        co_await _stream->Start(std::move(token));
        if (!_reading || _reading.IsFinished()) {
            _reading = ReadLoop();
        }
        if (!_delivering) {
            _delivering = DeliveryLoop();
        }
    }
    Task<> Stop(bool graceful) { return _stream->Stop(graceful); }
    Task<> WriteAsync(TMessage message, CancellationToken token) {
        return _stream->WriteAsync(std::move(message), std::move(token));
    }

    // Waits for the subscriptions that are being called. They must not wait for this.
    Task<> DisposeAsync() override {
        _disposing.Cancel();
        auto disposed = co_await Settled(_stream->DisposeAsync());
        for (const auto& loop : {_reading, _delivering}) {
            if (loop) {
                co_await loop;
            }
        }
        disposed.Rethrow();
    }

private:
    // A message, or what ended the reading.
    struct Received {
        std::optional<TMessage> Message;
        std::exception_ptr Failure;
    };

    Task<> ReadLoop() {
        std::exception_ptr error;
        try {
            for (int read = 1;; read++) {
                _received.Push({.Message = co_await _stream->ReadAsync(_disposing.Token())});
                if (read % ItemsInATurn == 0) {
                    co_await TaskRunner::GiveWay();
                }
            }
        } catch (...) {
            error = std::current_exception();
        }
        _received.Push({.Failure = error});
    }

    // Lives from the first start to the disposal.
    Task<> DeliveryLoop() {
        while (auto received = co_await Quietly(_received.Pop(_disposing.Token()))) {
            auto failure = received->Failure;
            if (received->Message) {
                auto delivery = _runner->Run([&] { return Deliver(std::move(*received->Message)); });
                failure = (co_await Settled(std::move(delivery))).Error();
            }
            if (failure && !_disposing.IsCancelled()) {
                _handler->OnTerminated(failure);
            }
        }
    }

    Task<> Deliver(TMessage message) {
        _handler->OnMessageReceived(message);
        auto subscriptions = _subscriptions->Find(message.PayloadType());
        if (subscriptions.empty()) {
            _handler->OnUnsubscribedMessage(message);
        }
        for (const auto& subscription : subscriptions) {
            auto outcome = co_await Settled(subscription->HandleAsync(message));
            if (!outcome.IsCompleted()) {
                _handler->OnMessageHandlingFailed(message, outcome.Error());
            }
        }
    }

    const Ref<IStream<TMessage>> _stream;
    const Ref<SubscriptionRegistry<TMessage>> _subscriptions;
    const Ref<TaskRunner> _runner;
    const Ref<ISubscribableStreamHandler<TMessage>> _handler;
    CancellationSource _disposing;
    AsyncQueue<Received> _received;
    Task<> _reading;
    Task<> _delivering;
};

}  // namespace Corbel::V6
