/*
 * Turns a subscriber's confirmation into one reply to the server. For() makes the callback for a
 * message, and its first call runs Confirm(), which sends the reply on the task runner. Each step
 * is told to the optional observer, and start and outcome go to the alerts under the message id.
 */
#include "Libraries/Messaging.V6/MessagingConfirmations.h"

#include "Base/Json.h"
#include "Libraries/Corbel.V6/Utils/StoppedException.h"

namespace Messaging::V6 {

namespace {

// The field names are the JSON keys that the server reads, so renaming one changes the protocol.
struct MessageToConfirm {
    std::string messageId;
    std::string messageType;
};
BOOST_DESCRIBE_STRUCT(MessageToConfirm, (), (messageId, messageType))

struct ConfirmationDto {
    MessageToConfirm messageToConfirm;
};
BOOST_DESCRIBE_STRUCT(ConfirmationDto, (), (messageToConfirm))

}  // namespace

ConfirmationCallback MessagingConfirmations::For(const MessagingMessage& message) {
    Tell(&IExplicitConfirmationObserver::OnConfirmationCreated, message);
    // Shared by all copies of the callback, so that a copy can't confirm a second time.
    auto isConfirmed = std::make_shared<std::atomic<bool>>(false);
    return [self = Self(this), isConfirmed, message] {
        // The exchange is atomic: of two threads calling at once, just one sees false. The other
        // gets a finished task, which doesn't wait for the reply.
        if (isConfirmed->exchange(true)) {
            self->_log->Warn("Skip scheduling of confirmation for message " + message.Id +
                             ". Probably, confirmation callback is called multiple times");
            return ReadyTask();
        }
        return self->Confirm(message);
    };
}

void MessagingConfirmations::Tell(void (IExplicitConfirmationObserver::*step)(const MessagingMessage&),
                                  const MessagingMessage& message) {
    if (_observer) {
        RunReporting([&] { ((*_observer).*step)(message); });
    }
}

// Takes the message by value, since it must outlive the waiting; id refers into it.
Task<> MessagingConfirmations::Confirm(MessagingMessage message) {
    Tell(&IExplicitConfirmationObserver::OnConfirmationScheduled, message);
    const auto& id = message.Id;
    _alerts->HandleEvent("ConfirmationSendingStarted", id);
    MessagingMessage reply(Json::Write(ConfirmationDto{{id, message.PayloadType()}}), "explicit-confirmation");
    auto sent = co_await Settled(_runner->Run([&] { return _send(std::move(reply)); }));
    if (sent.IsCompleted()) {
        _alerts->HandleEvent("ConfirmationSendingCompleted", id);
        Tell(&IExplicitConfirmationObserver::OnConfirmationCompleted, message);
    } else if (sent.IsCancelled() || As<StoppedException>(sent.Error())) {
        // Without the confirmation, the server sends the message again.
        _log->Warn("Confirmation has been cancelled because sender has been stopped");
        // Ends the wait for this id, or it would later raise a timeout alert. The observer isn't
        // told, as nothing was confirmed.
        _alerts->HandleEvent("ConfirmationSendingCompleted", id);
    } else {
        _log->Error("Send confirmation failed", sent.Error());
        _alerts->HandleEvent("ConfirmationSendingFailed", id, sent.Error());
    }
}

}  // namespace Messaging::V6
