#pragma once

#include "Libraries/Corbel.V6/Alerting/Alert.h"

namespace Corbel::V6 {

// What an "ExternalAlert" event carries.
struct ExternalAlertFiredEvent {
    std::string AlertName;
    std::string AlertDescription;
};

// An alert that other code raises with Fire(). It goes to the engine that was set last; without an engine, nothing
// happens.
class ExternalAlert : public Object {
public:
    explicit ExternalAlert(std::string name) : _name(std::move(name)) {}

    const std::string& Name() const { return _name; }
    void SetAlertEngine(const Ref<IAlertEventHandler>& engine) { _engine = engine; }
    void Fire(std::string description) {
        if (auto engine = _engine.lock()) {
            engine->HandleEvent("ExternalAlert", ExternalAlertFiredEvent{_name, std::move(description)});
        }
    }

private:
    const std::string _name;
    Weak<IAlertEventHandler> _engine;
};

// Raises the alert when an "ExternalAlert" event names it.
class ExternalAlertProducer : public Object, public IAlertProducer {
public:
    ExternalAlertProducer(std::string alertName, Ref<AlertBuilder> alertBuilder)
        : _alertName(std::move(alertName)), _alertBuilder(std::move(alertBuilder)) {}

    std::optional<Alert> ProduceAlertOnEvent(const AlertEngineEvent& event) override {
        const auto* fired = std::any_cast<ExternalAlertFiredEvent>(&event.LinkedData);
        if (!fired || fired->AlertName != _alertName) {
            return std::nullopt;
        }
        return _alertBuilder->Build(_alertName, fired->AlertDescription);
    }

private:
    const std::string _alertName;
    const Ref<AlertBuilder> _alertBuilder;
};

struct AlertingConfig {
    bool Enabled = true;
    TimeSpan EngineTickDelay = Seconds(10);
    Corbel::V6::EmergencyLogLimits EmergencyLogLimits;
    std::vector<Ref<ExternalAlert>> ExternalAlerts;
};

}  // namespace Corbel::V6
