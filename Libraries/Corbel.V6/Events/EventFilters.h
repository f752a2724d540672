#pragma once

#include "Libraries/Corbel.V6/Events/TelemetryEvent.h"
#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"

namespace Corbel::V6 {

// What the host hears of a client's telemetry.
struct EventsConfig {
    EventLevel Level = EventLevel::Info;  // the least severe one
    Ref<IEventObserver> Observer;         // without one nobody hears anything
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

// By level, and by the names that always pass.
EventPredicate PassesConfiguration(EventsConfig config);

// Logs what the host's observer throws, so that it harms no connection.
class HandleExceptionEventObserverDecorator : public Object, public IEventObserver {
public:
    HandleExceptionEventObserverDecorator(const Ref<ICorbelLoggerFactory>& loggerFactory, Ref<IEventObserver> target)
        : _log(loggerFactory->Create<HandleExceptionEventObserverDecorator>()), _target(std::move(target)) {}
    void OnEvent(const TelemetryEvent& event) override;

private:
    const Ref<const CorbelLogger> _log;
    const Ref<IEventObserver> _target;
};

// The host's observer behind both.
Ref<IEventObserver> DecorateWithCommonDecorators(const EventsConfig& config,
                                                 const Ref<ICorbelLoggerFactory>& loggerFactory);

// Keeps a client that can't connect from flooding its host. After the first failure it holds back all that follows, and
// sends it as the text of one event: when a connect succeeds, and whenever it holds many. Gets its events on one
// thread.
class FilterSpamEventObserverDecorator : public Object, public IEventObserver {
public:
    struct Rules {
        EventPredicate AlwaysPasses;
        EventPredicate StartsFiltering;
        EventPredicate FinishesFiltering;
        std::string AggregatedEventName;
        std::size_t AggregatedSize = 20;
    };
    // Sends the aggregated event through the whole chain, which this is a part of.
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
