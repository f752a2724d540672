#include "Libraries/Skein.V6/SkeinObserver.h"

#include "Libraries/Corbel.V6/Clients/ConnectException.h"
#include "Libraries/Skein.V6/SkeinExceptions.h"

namespace Skein::V6 {

std::vector<EventConfiguration> SkeinEvents() {
    return {
        {"SkeinStart", "telemetry", EventLevel::Info},
        {"SkeinStartFailed", "telemetry", EventLevel::Fatal},
        {"SkeinConnect", "telemetry", EventLevel::Info},
        {"SkeinConnectFailed", "telemetry", EventLevel::Error},
        {"SkeinReconnect", "telemetry", EventLevel::Info},
        {"SkeinReconnectFailed", "telemetry", EventLevel::Error},
        {"SkeinMigrationStarted", "telemetry", EventLevel::Info},
        {"SkeinMigrationAddressUpdated", "telemetry", EventLevel::Info},
        {"SkeinMigrationFinished", "telemetry", EventLevel::Info},
        {"SkeinMessageHandlingFailedEvent", "telemetry", EventLevel::Warn},
        {"Alert", "telemetry", EventLevel::Info},
        {"UnsubscribedMessage", "telemetry", EventLevel::Warn},
        {"SkeinMessageDecodeFailed", "telemetry", EventLevel::Warn},
    };
}

EventExceptionFormatter SkeinExceptionFormatter() {
    return [others = FormatterWithConnectSteps({{"Matching", IsAny<SkeinMatchingApiException>}})](
               const std::exception_ptr& exception) {
        const auto* moved = As<CorbelAddressExpiredException>(exception);
        return moved ? EventException{"Migration", moved->NewAddress()} : others(exception);
    };
}

void SkeinObserver::OnReconnectFailed(const std::exception_ptr& exception) {
    SendEvent("SkeinReconnectFailed", std::make_exception_ptr(ConnectException(exception)));
}

void SkeinObserver::OnMessageHandlingFailed(const SkeinMessage& message, const std::exception_ptr& exception) {
    SendMessageEvent("SkeinMessageHandlingFailedEvent", message, message.PayloadType(), exception);
    _log->Error("Handler exception for payload type " + message.PayloadType(), exception);
}

void SkeinObserver::SendMigrationEvent(const std::string& name, const std::string& migrationId,
                                       const std::string& address) {
    EventBroker().SendEvent(name, [&](IEventBuilder& event) {
        event.WithMetadata("skein_migration_address", address).WithMetadata("skein_migration_id", migrationId);
    });
}

}  // namespace Skein::V6
