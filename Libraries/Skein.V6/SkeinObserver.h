#pragma once

#include "Libraries/Corbel.V6/Clients/ClientObserver.h"
#include "Libraries/Corbel.V6/Events/CorbelEventBroker.h"
#include "Libraries/Corbel.V6/Streams/Decorators/IReconnectOnExceptionObserver.h"
#include "Libraries/Corbel.V6/Subscriptions/SubscribableStream.h"
#include "Libraries/Skein.V6/SkeinMessage.h"
#include "Libraries/Skein.V6/SkeinTermination.h"

namespace Skein::V6 {

// The events that a client of game sessions reports, besides those of its connection.
std::vector<EventConfiguration> SkeinEvents();
// Describes exceptions in events, so that a move can be told from a failure, and the step at which a connect failed is
// known.
EventExceptionFormatter SkeinExceptionFormatter();

class SkeinObserver : public ClientObserver,
                      public ISubscribableStreamHandler<SkeinMessage>,
                      public IReconnectOnExceptionObserver {
public:
    SkeinObserver(const Ref<ICorbelLoggerFactory>& loggerFactory, Ref<IEventBroker> eventBroker,
                  const Ref<SkeinTermination>& termination)
        : ClientObserver(std::move(eventBroker), "Skein", termination),
          _log(loggerFactory->Create<SkeinObserver>()),
          _termination(termination) {}

    void OnReconnect() { SendEvent("SkeinReconnect"); }
    void OnReconnectFailed(const std::exception_ptr& exception);

    void OnMigrationStarted() { SendEvent("SkeinMigrationStarted"); }
    void OnAddressUpdated(const std::string& migrationId, const std::string& address) {
        SendMigrationEvent("SkeinMigrationAddressUpdated", migrationId, address);
    }
    void OnMigrationFinished(const std::string& migrationId, const std::string& address) {
        SendMigrationEvent("SkeinMigrationFinished", migrationId, address);
    }

    void ConnectionInterrupted(const std::exception_ptr& exception) override { OnConnectionInterrupted(exception); }
    void ConnectionRecovered() override { OnConnectionRecovered(); }

    void OnMessageReceived(const SkeinMessage& message) override { TellAlerts("MessageConsumed", message.Id); }
    void OnUnsubscribedMessage(const SkeinMessage& message) override {
        SendMessageEvent("UnsubscribedMessage", message, message.PayloadType());
    }
    void OnMessageHandlingFailed(const SkeinMessage& message, const std::exception_ptr& exception) override;
    void OnTerminated(const std::exception_ptr& exception) override { _termination->Terminate(exception); }

private:
    void SendMigrationEvent(const std::string& name, const std::string& migrationId, const std::string& address);

    const Ref<const CorbelLogger> _log;
    const Ref<SkeinTermination> _termination;
};

}  // namespace Skein::V6
