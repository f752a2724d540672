/*
 * Offers each event to the registered producers and passes their alerts to the observer. Callers
 * and a timer both feed HandleEvent, the timer by way of the task runner. _mutex guards the
 * producers and the two times, so events are handled one after another. Once Break or DisposeAsync
 * has set _hasEnded, new events are ignored.
 */
#include "Libraries/Corbel.V6/Alerting/AlertEngine.h"

namespace Corbel::V6 {

AlertEngine::AlertEngine(const Ref<ICorbelLoggerFactory>& loggerFactory, Ref<AlertBuilder> alertBuilder,
                         Ref<IAlertObserver> observer, const Ref<IClock>& clock, Ref<IDelays> delays,
                         Ref<TaskRunner> taskRunner, TimeSpan tickDelay)
    : _log(loggerFactory->CreateTracked<AlertEngine>()),
      _alertBuilder(std::move(alertBuilder)),
      _observer(std::move(observer)),
      _delays(std::move(delays)),
      _taskRunner(std::move(taskRunner)),
      _tickDelay(tickDelay),
      _clock(clock) {}

void AlertEngine::Created() {
    _ticking = _delays->Every(_tickDelay, this, &AlertEngine::Tick);
}

void AlertEngine::Tick() {
    // The queued task holds only a weak reference, so it neither keeps the engine alive nor runs
    // into a destroyed one.
    Forget(_taskRunner->Run([weak = Weak<AlertEngine>(Self(this))] {
        if (auto engine = weak.lock()) {
            engine->HandleEvent("EngineTick");
        }
    }));
}

void AlertEngine::HandleEvent(const std::string& type, std::any data, std::exception_ptr exception) {
    if (_hasEnded) {
        return;
    }
    try {
        // OfferToProducers has released the lock when it returns, so an observer may call back
        // into the engine without a deadlock.
        for (const auto& alert : OfferToProducers(
                 {.EventType = type, .LinkedData = std::move(data), .LinkedException = std::move(exception)})) {
            _observer->OnAlert(alert);
        }
    } catch (...) {
        Break(std::current_exception());
    }
}

std::vector<Alert> AlertEngine::OfferToProducers(AlertEngineEvent event) {
    std::vector<Alert> alerts;
    std::lock_guard lock(_mutex);
    // The engine's time advances by at most one tick between two events, so that no alert is raised only because the
    // device slept.
    auto now = _clock.Time();
    // With ticks of 10 s, events at 100 s and 160 s are only 10 s apart for the producers. The
    // exchange stores the new time for the next event.
    _eventTime += std::min(now - std::exchange(_lastTime, now), _tickDelay);
    event.EngineTime = _eventTime;
    // Asked first, so that the text is built only if it is logged.
    if (_log->IsEnabled(LogLevel::Debug)) {
        _log->Debug("Received event: " + event.EventType + ". Event time: " + Text::From(ToSeconds(_eventTime)) +
                        " s. Data: " + event.Text(),
                    event.LinkedException);
    }
    // Visits every producer, even after one has raised an alert, and removes those that did. They
    // run under the lock, so they must not call HandleEvent or RegisterProducer.
    std::erase_if(_producers, [&](const auto& producer) {
        auto alert = producer->ProduceAlertOnEvent(event);
        if (alert) {
            alerts.push_back(std::move(*alert));
        }
        return alert.has_value();
    });
    return alerts;
}

void AlertEngine::Break(const std::exception_ptr& exception) {
    // Set before the observer is called, so that an event it reports in response is ignored and
    // can't lead back here.
    _hasEnded = true;
    _log->Debug("Received unexpected exception", exception);
    try {
        _observer->OnAlert(_alertBuilder->Build("UnknownException", "Unexpected exception: " + Describe(exception)));
    } catch (...) {
        // This must not throw: the caller is in the middle of its work on the connection.
        _log->Error("Exception on alert observer call", std::current_exception());
    }
}

void AlertEngine::RegisterProducer(Ref<IAlertProducer> producer) {
    std::lock_guard lock(_mutex);
    // Takes part from the next event on and learns nothing of earlier ones.
    _producers.push_back(std::move(producer));
}

Task<> AlertEngine::DisposeAsync() {
    // An event that has already passed the check in HandleEvent still runs to its end, while a
    // tick that is still queued finds the flag set.
    _hasEnded = true;
    _ticking.Reset();
    return ReadyTask();
}

}  // namespace Corbel::V6
