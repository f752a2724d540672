#pragma once

#include <optional>

#include "Libraries/Corbel.V6/Alerting/IAlertEventHandler.h"
#include "Libraries/Corbel.V6/Logging/EmergencyLog.h"

namespace Corbel::V6 {

// An expectation of a client was broken.
struct Alert {
    std::string AlertType;
    std::string Attachment;  // a description, and what was logged of late
};

// Called on the thread that reported what led to the alert.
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
    // Stands still while the engine is paused.
    TimeSpan EngineTime{};
    std::any LinkedData;
    std::exception_ptr LinkedException;

    // Data that is a text, as a message's id; else an empty one.
    std::string Text() const {
        const auto* text = std::any_cast<std::string>(&LinkedData);
        return text ? *text : "";
    }
};

// A rule: sees all events in order, one at a time, and must answer at once. It goes after its first alert.
class IAlertProducer {
public:
    virtual ~IAlertProducer() = default;
    virtual std::optional<Alert> ProduceAlertOnEvent(const AlertEngineEvent& event) = 0;
};

}  // namespace Corbel::V6
