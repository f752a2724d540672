/*
 * Holds the observers that stand between the broker and the app. The common chain is a level
 * filter, then an exception guard, then the app's observer. The spam filter is a small state
 * machine: depending on its rules and on whether it is filtering, it forwards an event, buffers it
 * or drops it.
 */
#include "Libraries/Corbel.V6/Events/EventFilters.h"

namespace Corbel::V6 {

void EventFilter::OnEvent(const TelemetryEvent& event) {
    if (_passes(event)) {
        _target->OnEvent(event);
    }
}

EventPredicate PassesConfiguration(EventsConfig config) {
    return [config = std::move(config)](const TelemetryEvent& event) {
        // More severe levels compare as smaller. With Info configured, Warn passes and Diagnostics
        // does not, unless its name is listed.
        return event.Level <= config.Level || std::ranges::count(config.AlwaysPostEvents, event.Name) > 0;
    };
}

void HandleExceptionEventObserverDecorator::OnEvent(const TelemetryEvent& event) {
    try {
        if (_target) {
            _target->OnEvent(event);
        }
    } catch (...) {
        _log->Error("Exception on event observer call", std::current_exception());
    }
}

Ref<IEventObserver> DecorateWithCommonDecorators(const EventsConfig& config,
                                                 const Ref<ICorbelLoggerFactory>& loggerFactory) {
    auto guarded = Make<HandleExceptionEventObserverDecorator>(loggerFactory, config.Observer);
    return Make<EventFilter>(PassesConfiguration(config), std::move(guarded));
}

void FilterSpamEventObserverDecorator::OnEvent(const TelemetryEvent& event) {
    // The aggregated event comes back through this method while filtering may still be on; without
    // this test it would be buffered instead of delivered.
    if (_rules.AlwaysPasses(event) || event.Name == _rules.AggregatedEventName) {
        _target->OnEvent(event);
    } else if (_rules.StartsFiltering(event)) {
        // The exchange returns the old state: the first failure is forwarded and starts filtering,
        // while later ones are dropped along with the buffer.
        if (std::exchange(_isFiltering, true)) {
            // The client has failed again, so the events since the last failure tell nothing new.
            _buffered.clear();
        } else {
            _target->OnEvent(event);
        }
    } else if (_rules.FinishesFiltering(event)) {
        // The order matters: filtering ends first, then the held events go out, and the success
        // follows them.
        _isFiltering = false;
        SendBuffered();
        _target->OnEvent(event);
    } else if (_isFiltering) {
        _buffered.push_back(event);
        // Filtering stays on after this, so the next events start a new batch.
        if (_buffered.size() >= _rules.AggregatedSize) {
            SendBuffered();
        }
    } else {
        _target->OnEvent(event);
    }
}

void FilterSpamEventObserverDecorator::SendBuffered() {
    // Takes the events out before sending, because _send leads back into OnEvent, which must find
    // an empty buffer.
    auto buffered = std::exchange(_buffered, {});
    if (buffered.empty()) {
        return;
    }
    std::string text;
    for (const auto& event : buffered) {
        text += "Event: " + event.Name + "\nMetadata:\n";
        for (const auto& [key, value] : event.Metadata) {
            text += "[" + key + ": " + value + "]\n";
        }
    }
    _send(_rules.AggregatedEventName, std::move(text));
}

}  // namespace Corbel::V6
