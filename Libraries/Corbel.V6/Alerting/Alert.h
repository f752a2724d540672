#pragma once

#include <optional>

#include "Libraries/Corbel.V6/Alerting/IAlertEventHandler.h"
#include "Libraries/Corbel.V6/Logging/EmergencyLog.h"

namespace Corbel::V6 {

// Reports that a client didn't work as expected.
struct Alert {
    std::string AlertType;
    std::string Attachment;  // a description and the latest log lines
};

// Is told about alerts, on the thread that reported the event behind them.
class IAlertObserver {
public:
    virtual ~IAlertObserver() = default;
    virtual void OnAlert(const Alert& alert) = 0;
};

class AlertBuilder : public Object {
public:
    explicit AlertBuilder(Ref<EmergencyLog> log) : _log(std::move(log)) {}
    Alert Build(std::string alertType, const std::string& description) const {
        return {std::move(alertType), description + "\n" + _log->Text()};
    }

private:
    const Ref<EmergencyLog> _log;
};

struct AlertEngineEvent {
    std::string EventType;
    // The engine's own time, which stands still while the engine is paused.
    TimeSpan EngineTime{};
    std::any LinkedData;
    std::exception_ptr LinkedException;

    // Returns the linked data if it is a text, such as a message's id, otherwise an empty text.
    std::string Text() const {
        const auto* text = std::any_cast<std::string>(&LinkedData);
        return text ? *text : "";
    }
};

// A rule that raises alerts. It gets all events in order, one at a time, and must return at once. The engine removes it
// after its first alert.
class IAlertProducer {
public:
    virtual ~IAlertProducer() = default;
    virtual std::optional<Alert> ProduceAlertOnEvent(const AlertEngineEvent& event) = 0;
};

}  // namespace Corbel::V6
