#pragma once

#include "Base/TaskRunner.h"
#include "Libraries/Corbel.V6/Alerting/IAlertEventHandler.h"
#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"
#include "Libraries/Corbel.V6/Subscriptions/MessageSubscription.h"
#include "Libraries/Messaging.V6/MessagingMessage.h"

namespace Messaging::V6 {

// Hears of the messages that a subscriber confirms himself, on the thread that does the step.
class IExplicitConfirmationObserver {
public:
    virtual ~IExplicitConfirmationObserver() = default;
    // Before the subscriber gets the message.
    virtual void OnConfirmationCreated(const MessagingMessage& message) = 0;
    // He has confirmed it.
    virtual void OnConfirmationScheduled(const MessagingMessage& message) = 0;
    // The server was told.
    virtual void OnConfirmationCompleted(const MessagingMessage& message) = 0;
};

// Tells the server which messages have been handled, where a subscriber does so himself.
class MessagingConfirmations : public Object {
public:
    // Ends when the reply is out.
    using Send = std::function<Task<>(MessagingMessage reply)>;

    MessagingConfirmations(const Ref<ICorbelLoggerFactory>& loggerFactory, Ref<TaskRunner> runner,
                           Ref<IAlertEventHandler> alerts, Send send,
                           Ref<IExplicitConfirmationObserver> observer = nullptr)
        : _log(loggerFactory->Create<MessagingConfirmations>()),
          _runner(std::move(runner)),
          _alerts(std::move(alerts)),
          _send(std::move(send)),
          _observer(std::move(observer)) {}

    // Any thread may call it, and more than once: one reply is sent. What goes wrong is logged and raises an alert; it
    // doesn't fail the caller.
    ConfirmationCallback For(const MessagingMessage& message);

private:
    Task<> Confirm(MessagingMessage message);
    void Tell(void (IExplicitConfirmationObserver::*step)(const MessagingMessage&), const MessagingMessage& message);

    const Ref<const CorbelLogger> _log;
    const Ref<TaskRunner> _runner;
    const Ref<IAlertEventHandler> _alerts;
    const Send _send;
    const Ref<IExplicitConfirmationObserver> _observer;
};

}  // namespace Messaging::V6
