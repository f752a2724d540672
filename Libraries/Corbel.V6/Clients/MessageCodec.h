#pragma once

#include "Libraries/Corbel.V6/Clients/ClientObserver.h"
#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"
#include "Libraries/Corbel.V6/Streams/Codecs/IStreamCodecHandler.h"

namespace Corbel::V6 {

// The received message isn't one that this client understands.
class InvalidMessageException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "InvalidMessageException"; }
};

// Turns the messages of a connection into those of one client. A message is skipped if TMessage's constructor throws.
template <class TMessage>
class MessageCodec : public IStreamCodecHandler<TMessage, CorbelMessage> {
public:
    MessageCodec(const Ref<ICorbelLoggerFactory>& loggerFactory, Ref<ClientObserver> observer)
        : _log(loggerFactory->Create<MessageCodec>()), _observer(std::move(observer)) {}
    CorbelMessage Encode(const TMessage& message) override { return message; }
    TMessage Decode(const CorbelMessage& message) override { return TMessage(message); }
    void HandleDecodeFailure(const CorbelMessage& message, const std::exception_ptr& exception) override {
        _log->Warn("Exception on decoding of a message with id " + message.Id + ". Message has been skipped",
                   exception);
        _observer->OnMessageDecodeFailed(message, exception);
    }

private:
    const Ref<const CorbelLogger> _log;
    const Ref<ClientObserver> _observer;
};

}  // namespace Corbel::V6
