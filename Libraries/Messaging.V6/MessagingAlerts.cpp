/*
 * Watches the alert engine's events for things that come too late, and chooses by the diagnostics
 * settings what to watch. The producers have no timers: they compare the engine times that the
 * events carry, so a delay is noticed only when a further event arrives.
 */
#include "Libraries/Messaging.V6/MessagingAlerts.h"

#include "Libraries/Corbel.V6/Utils/SpanText.h"

namespace Messaging::V6 {

// An event either changes the state or is checked against the limit, never both. With a limit of
// 30 s and a start at 10 s, an unrelated event at 39 s gives nothing and one at 40 s gives the
// alert. The start isn't cleared then, so later events give it again until the time ends or starts
// anew.
std::optional<Alert> OverdueAlertProducer::ProduceAlertOnEvent(const AlertEngineEvent& event) {
    if (event.EventType == _rule.Begins) {
        if (!_began || _rule.BeginsAnewEachTime) {
            _began = event.EngineTime;
        }
    } else if (event.EventType == _rule.Ends) {
        _began.reset();
    } else if (_rule.HeedsNetwork && event.EventType == "NetworkDisabled") {
        // The start is kept, but the check below is off until the network returns.
        _hasNetwork = false;
    } else if (_rule.HeedsNetwork && event.EventType == "NetworkEnabled") {
        _hasNetwork = true;
        if (_began) {
            _began = event.EngineTime;
        }
    } else if (_began && _hasNetwork && event.EngineTime - *_began >= _rule.Limit) {
        return _alertBuilder->Build(_rule.AlertType, _rule.Description);
    }
    return std::nullopt;
}

std::optional<Alert> PendingConfirmationAlertProducer::ProduceAlertOnEvent(const AlertEngineEvent& event) {
    auto id = event.Text();
    if (event.EventType == "ConfirmationSendingFailed") {
        return _alertBuilder->Build("ExplicitConfirmationFailed",
                                    "Explicit confirmation has been failed: " + Describe(event.LinkedException));
    }
    if (event.EventType == "ConfirmationSendingStarted") {
        _pending.emplace_back(id, event.EngineTime);
    } else if (event.EventType == "ConfirmationSendingCompleted") {
        // Removes each entry with this id, should it have been started more than once.
        std::erase_if(_pending, [&](const auto& pending) { return pending.first == id; });
    }
    // Checking the first entry is enough, since new ones go to the end. An entry started at 5 s
    // with a limit of 10 s is still in time at 15 s and late after that.
    if (!_pending.empty() && event.EngineTime - _pending.front().second > _limit) {
        return _alertBuilder->Build(
            "ExplicitConfirmationTimedOut",
            Text::Format("Explicit confirmation timed out after {0} ms", ToSeconds(_limit) * 1000));
    }
    return std::nullopt;
}

void RegisterMessagingAlerts(IAlertEngine& engine, const MessagingDiagnosticsConfig& diagnostics,
                             const Ref<AlertBuilder>& alertBuilder) {
    auto overdue = [&](OverdueAlertProducer::Rule rule) {
        engine.RegisterProducer(Make<OverdueAlertProducer>(std::move(rule), alertBuilder));
    };
    if (diagnostics.IsConfirmationEnabled) {
        engine.RegisterProducer(
            Make<PendingConfirmationAlertProducer>(diagnostics.MaxConfirmationSendingTime, alertBuilder));
    }
    if (diagnostics.IsLoopbackEnabled) {
        // An interval of 10 s and a factor of 3 allow 30 s between two loopbacks.
        auto limit = diagnostics.LoopbackInterval * diagnostics.LoopbackMissedFactor;
        // Without a first loopback the time never starts, so this rule stays silent until one has
        // come.
        overdue({.Begins = "LoopbackReceived",
                 .Limit = limit,
                 .AlertType = "LoopbackNotReceived",
                 .Description = Text::Format("Loopback event was not received in {0} ms", ToSeconds(limit) * 1000)});
        overdue({.Begins = "LoopbackEventReady",
                 .Limit = limit,
                 .AlertType = "LoopbackNotProduced",
                 .Description = "Loopback not produced for " + SpanText(limit)});
    } else if (diagnostics.IsConnectionEnabled) {
        // The two rules differ only in what a repeated "Disconnected" does. With a limit of 60 s
        // and such events at 0, 40 and 80 s, another event at 81 s raises "UnableToReconnect",
        // which counts from 0 s, but not "NoConnectionAttempt", which counts from 80 s.
        auto limit = diagnostics.MaxDisconnectedTime;
        overdue({.Begins = "Disconnected",
                 .Ends = "Connected",
                 .HeedsNetwork = true,
                 .Limit = limit,
                 .AlertType = "NoConnectionAttempt",
                 .Description = "Client is not trying to connect for " + SpanText(limit)});
        overdue({.Begins = "Disconnected",
                 .BeginsAnewEachTime = false,
                 .Ends = "Connected",
                 .HeedsNetwork = true,
                 .Limit = limit,
                 .AlertType = "UnableToReconnect",
                 .Description = "Client is not able to reconnect for " + SpanText(limit)});
    }
}

}  // namespace Messaging::V6
