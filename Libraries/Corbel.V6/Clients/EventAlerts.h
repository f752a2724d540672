#pragma once

#include "Libraries/Corbel.V6/Alerting/AlertEngine.h"
#include "Libraries/Corbel.V6/Events/EventFilters.h"

namespace Corbel::V6 {

// Raises an alert when a client reports an event that matches a rule. It passes on all events, and stands before the
// filters so that it sees all of them.
class EventAlerts : public Object, public IEventObserver {
public:
    struct Rule {
        std::string AlertType;
        std::string Description;
        EventPredicate CallsForIt;
    };

    EventAlerts(std::vector<Rule> rules, Ref<IEventObserver> target)
        : _rules(std::move(rules)), _target(std::move(target)) {}

    // Before this call, no alerts are raised.
    void RegisterAt(const Ref<IAlertEngine>& engine, const Ref<AlertBuilder>& alertBuilder);
    void OnEvent(const TelemetryEvent& event) override;

private:
    const std::vector<Rule> _rules;
    const Ref<IEventObserver> _target;
    Weak<IAlertEventHandler> _engine;
};

// Holds for the events with this name.
EventPredicate IsNamed(std::string eventName);
// Holds for so many percent of the events with this name, drawn at random.
EventPredicate IsNamedAndDrawn(std::string eventName, int percent);

}  // namespace Corbel::V6
