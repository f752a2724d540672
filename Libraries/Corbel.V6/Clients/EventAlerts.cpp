#include "Libraries/Corbel.V6/Clients/EventAlerts.h"

#include "Base/Random.h"
#include "Libraries/Corbel.V6/Alerting/ExternalAlert.h"

namespace Corbel::V6 {

void EventAlerts::RegisterAt(const Ref<IAlertEngine>& engine, const Ref<AlertBuilder>& alertBuilder) {
    for (const auto& rule : _rules) {
        engine->RegisterProducer(Make<ExternalAlertProducer>(rule.AlertType, alertBuilder));
    }
    _engine = engine;
}

void EventAlerts::OnEvent(const TelemetryEvent& event) {
    if (auto engine = _engine.lock()) {
        for (const auto& rule : _rules) {
            if (rule.CallsForIt(event)) {
                engine->HandleEvent("ExternalAlert", ExternalAlertFiredEvent{rule.AlertType, rule.Description});
            }
        }
    }
    _target->OnEvent(event);
}

EventPredicate IsNamed(std::string eventName) {
    return [name = std::move(eventName)](const TelemetryEvent& event) { return event.Name == name; };
}

EventPredicate IsNamedAndDrawn(std::string eventName, int percent) {
    return [name = std::move(eventName), percent, random = std::make_shared<Random>()](const TelemetryEvent& event) {
        return event.Name == name && random->Next(100) < percent;
    };
}

}  // namespace Corbel::V6
