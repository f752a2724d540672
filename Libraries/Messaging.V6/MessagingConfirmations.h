#pragma once

#include "Base/TaskRunner.h"
#include "Libraries/Corbel.V6/Alerting/IAlertEventHandler.h"
#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"
#include "Libraries/Corbel.V6/Subscriptions/MessageSubscription.h"
#include "Libraries/Messaging.V6/MessagingMessage.h"

namespace Messaging::V6 {

// Is told about messages that a subscriber confirms himself. It is called on the thread that does the step.
class IExplicitConfirmationObserver {
public:
    virtual ~IExplicitConfirmationObserver() = default;
    // Called before the subscriber gets the message.
    virtual void OnConfirmationCreated(const MessagingMessage& message) = 0;
    // Called when the subscriber has confirmed the message.
    virtual void OnConfirmationScheduled(const MessagingMessage& message) = 0;
    // Called when the confirmation has been sent to the server.
    virtual void OnConfirmationCompleted(const MessagingMessage& message) = 0;
};

// Tells the server which messages have been handled, for subscribers that confirm their messages themselves.
class MessagingConfirmations : public Object {
public:
    // Sends the reply. The task ends when it is sent.
    using Send = std::function<Task<>(MessagingMessage reply)>;

    MessagingConfirmations(const Ref<ICorbelLoggerFactory>& loggerFactory, Ref<TaskRunner> runner,
                           Ref<IAlertEventHandler> alerts, Send send,
                           Ref<IExplicitConfirmationObserver> observer = nullptr)
        : _log(loggerFactory->Create<MessagingConfirmations>()),
          _runner(std::move(runner)),
          _alerts(std::move(alerts)),
          _send(std::move(send)),
          _observer(std::move(observer)) {}

    // The function with which a subscriber confirms the message. He may call it on any thread, and more than once: only
    // one reply is sent. A failure is logged and raises an alert, and isn't passed to the subscriber.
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
