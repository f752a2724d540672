#pragma once

#include "Libraries/Corbel.V6/Alerting/AlertEngine.h"
#include "Libraries/Corbel.V6/Events/EventFilters.h"

namespace Corbel::V6 {

// Raises an alert when a client reports something that calls for one. Stands before the filters, so it sees all events.
class EventAlerts : public Object, public IEventObserver {
public:
    struct Rule {
        std::string AlertType;
        std::string Description;
        EventPredicate CallsForIt;
    };

    EventAlerts(std::vector<Rule> rules, Ref<IEventObserver> target)
        : _rules(std::move(rules)), _target(std::move(target)) {}

    // Until then there are no alerts.
    void RegisterAt(const Ref<IAlertEngine>& engine, const Ref<AlertBuilder>& alertBuilder);
    void OnEvent(const TelemetryEvent& event) override;

private:
    const std::vector<Rule> _rules;
    const Ref<IEventObserver> _target;
    Weak<IAlertEventHandler> _engine;
};

// For rules.
EventPredicate IsNamed(std::string eventName);
// The same, but only for so many of a hundred.
EventPredicate IsNamedAndDrawn(std::string eventName, int percent);

}  // namespace Corbel::V6
