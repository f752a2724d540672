#pragma once

#include "Base/TaskRunner.h"
#include "Libraries/Corbel.V6/Alerting/IAlertEventHandler.h"
#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"
#include "Libraries/Corbel.V6/Subscriptions/MessageSubscription.h"
#include "Libraries/Messaging.V6/MessagingMessage.h"

namespace Messaging::V6 {

// Tells the server which messages have been handled, where a subscriber does so himself.
class MessagingConfirmations : public Object {
public:
    // Ends when the reply is out.
    using Send = std::function<Task<>(MessagingMessage reply)>;

    MessagingConfirmations(const Ref<ICorbelLoggerFactory>& loggerFactory, Ref<TaskRunner> runner,
                           Ref<IAlertEventHandler> alerts, Send send)
        : _log(loggerFactory->Create<MessagingConfirmations>()),
          _runner(std::move(runner)),
          _alerts(std::move(alerts)),
          _send(std::move(send)) {}

    // Any thread may call it, and more than once: one reply is sent. What goes wrong is logged and raises an alert; it
    // doesn't fail the caller.
    ConfirmationCallback For(const MessagingMessage& message);

private:
    Task<> Confirm(std::string id, std::string payloadType);

    const Ref<const CorbelLogger> _log;
    const Ref<TaskRunner> _runner;
    const Ref<IAlertEventHandler> _alerts;
    const Send _send;
};

}  // namespace Messaging::V6
