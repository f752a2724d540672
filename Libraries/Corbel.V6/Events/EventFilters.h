#pragma once

#include "Libraries/Corbel.V6/Events/TelemetryEvent.h"
#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"

namespace Corbel::V6 {

// Which telemetry events the app gets.
struct EventsConfig {
    EventLevel Level = EventLevel::Info;  // the least severe level that the app gets
    Ref<IEventObserver> Observer;         // may be null; then nobody gets the events
    std::vector<std::string> AlwaysPostEvents;
};

using EventPredicate = std::function<bool(const TelemetryEvent& event)>;

// Passes on the events for which the predicate holds.
class EventFilter : public Object, public IEventObserver {
public:
    EventFilter(EventPredicate passes, Ref<IEventObserver> target)
        : _passes(std::move(passes)), _target(std::move(target)) {}
    void OnEvent(const TelemetryEvent& event) override;

private:
    const EventPredicate _passes;
    const Ref<IEventObserver> _target;
};

// Passes events that are severe enough, and those whose names always pass.
EventPredicate PassesConfiguration(EventsConfig config);

// Logs what the app's observer throws, so that it harms no connection.
class HandleExceptionEventObserverDecorator : public Object, public IEventObserver {
public:
    HandleExceptionEventObserverDecorator(const Ref<ICorbelLoggerFactory>& loggerFactory, Ref<IEventObserver> target)
        : _log(loggerFactory->Create<HandleExceptionEventObserverDecorator>()), _target(std::move(target)) {}
    void OnEvent(const TelemetryEvent& event) override;

private:
    const Ref<const CorbelLogger> _log;
    const Ref<IEventObserver> _target;
};

// Puts the filter and the exception handler in front of the app's observer.
Ref<IEventObserver> DecorateWithCommonDecorators(const EventsConfig& config,
                                                 const Ref<ICorbelLoggerFactory>& loggerFactory);

// Keeps a client that can't connect from flooding the app with events. After the first failure it holds back the
// events that follow. It sends them as the text of a single event when a connect succeeds, or when there are
// AggregatedSize of them. Another failure discards them. It must get its events on one thread.
class FilterSpamEventObserverDecorator : public Object, public IEventObserver {
public:
    struct Rules {
        EventPredicate AlwaysPasses;
        EventPredicate StartsFiltering;
        EventPredicate FinishesFiltering;
        std::string AggregatedEventName;
        std::size_t AggregatedSize = 20;
    };
    // Sends the aggregated event through the whole chain of observers, so that it passes this one, too.
    using SendAggregated = std::function<void(const std::string& name, std::string content)>;

    FilterSpamEventObserverDecorator(Rules rules, SendAggregated send, Ref<IEventObserver> target)
        : _rules(std::move(rules)), _send(std::move(send)), _target(std::move(target)) {}
    void OnEvent(const TelemetryEvent& event) override;

private:
    void SendBuffered();

    const Rules _rules;
    const SendAggregated _send;
    const Ref<IEventObserver> _target;
    bool _isFiltering = false;
    std::vector<TelemetryEvent> _buffered;
};

}  // namespace Corbel::V6
