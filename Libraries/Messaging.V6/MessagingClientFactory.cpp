/*
 * Puts a messaging client together from its settings. Events go from the observer to the broker,
 * then through the alert rules and the spam filter to the observers in the settings. The matcher
 * and the connections are built on top of this, and the client takes them over together with the
 * subscriptions. The order in Create matters, as later parts are given the earlier ones.
 */
#include "Libraries/Messaging.V6/MessagingClientFactory.h"

#include "Libraries/Corbel.V6/Clients/ConnectException.h"
#include "Libraries/Corbel.V6/Clients/EventAlerts.h"
#include "Libraries/Messaging.V6/MessagingAlerts.h"

namespace Messaging::V6 {

// Whether the connection failed because the server no longer knows the player.
static bool IsRefusedTransport(const TelemetryEvent& event) {
    if (event.Name != "ConnectPreferredTransportFailed" && event.Name != "ConnectFallbackTransportFailed") {
        return false;
    }
    auto reason = event.GetReason();
    // Looks for the words anywhere in the reason, so "status 403" counts, and so does a longer
    // number that contains 401. Case matters: "forbidden" alone doesn't count.
    return std::ranges::any_of(std::array{"401", "403", "Forbidden", "Unauthorized"},
                               [&](const char* word) { return reason.find(word) != std::string::npos; });
}

// Each rule has the alert's type, its description and the test that an event must pass. The first
// test also takes a percentage from the settings.
static std::vector<EventAlerts::Rule> AlertRules(const MessagingDiagnosticsConfig& diagnostics) {
    return {{"ConnectionInterrupted", "Connection interrupted",
             IsNamedAndDrawn("ConnectionInterrupted", diagnostics.ConnectionInterruptedAlertPercent)},
            {"StartFailed", "Start failed", IsNamed("MessagingStartFailed")},
            {"ClientTerminated", "Client terminated", IsNamed("ClientTerminated")},
            {"TransportConcurrencyIssue", "Transport concurrency issue", IsRefusedTransport}};
}

// Holds back the events that a client without a connection reports over and over, and sends them as one.
static Ref<IEventObserver> FilterSpam(const MessagingClientSettings& settings,
                                      const Ref<ICorbelLoggerFactory>& loggerFactory,
                                      const Ref<Weak<IEventBroker>>& eventBroker) {
    // Hides these events from the settings' observers only. The filter lies inside the decorator,
    // which therefore still sees "MessagingConnectedCompleted" and can stop filtering on it.
    auto isExposed = [](const TelemetryEvent& event) {
        return event.Name != "MessagingConnectedCompleted" && event.Name != "CorbelConnectCompleted" &&
               event.Name != "CorbelConnectFailed";
    };
    return Make<FilterSpamEventObserverDecorator>(
        FilterSpamEventObserverDecorator::Rules{
            .AlwaysPasses = IsNamed("Alert"),
            .StartsFiltering = IsNamed("MessagingConnectFailed"),
            .FinishesFiltering = IsNamed("MessagingConnectedCompleted"),
            .AggregatedEventName = "MessagingConnectionFailedAggregatedEventLog",
        },
        [eventBroker](const std::string& name, std::string content) {
            // The broker is looked up when an event is sent, as it doesn't exist yet when this
            // function is made. If it is gone, the collected event is dropped.
            if (auto broker = eventBroker->lock()) {
                broker->SendEvent(name, [&](IEventBuilder& event) { event.WithEventContent(std::move(content)); });
            }
        },
        Make<EventFilter>(isExposed, DecorateWithCommonDecorators(settings.Events, loggerFactory)));
}

Ref<MessagingClient> MessagingClientFactory::Create(const MessagingClientSettings& settings,
                                                    Ref<MessagingSubscriptions> subscriptions) {
    const auto& loggers = _kit->LoggerFactory();
    const auto& diagnostics = settings.Diagnostics;
    // With a factor of 0.5 and an interval of 10 s, the limit would be 5 s, and the alert could
    // come between two punctual loopbacks.
    if (diagnostics.LoopbackMissedFactor < 1) {
        throw ArgumentError("LoopbackMissedFactor", "missedThresholdFactorFactor must be greater then 1");
    }

    auto events = ConnectionEvents();
    std::ranges::move(MessagingEvents(), std::back_inserter(events));
    auto formatter = FormatterWithConnectSteps({{"Matching", IsAny<MessagingMatchingApiException>},
                                                {"GetParameters", IsAny<MatchingParametersProducerException>}});
    // Breaks a circle: the broker needs the alert rules, these need the filter, and the filter
    // sends through the broker. The holder starts empty and is filled as soon as the broker
    // exists. It is weak, so the filter doesn't keep alive the broker that leads to it.
    auto filterTarget = std::make_shared<Weak<IEventBroker>>();
    auto alertRules = Make<EventAlerts>(AlertRules(diagnostics), FilterSpam(settings, loggers, filterTarget));
    auto eventBroker = Make<CorbelEventBroker>(EventSender{"vqk", "6.2.0", "messaging", ClientInfo::OfThisDevice()},
                                               std::move(events), std::move(formatter), alertRules);
    *filterTarget = eventBroker;

    // One observer is shared by the parts, the matcher's client and its connector, so their events
    // take the same way.
    auto observer = Make<MessagingObserver>(loggers, eventBroker, settings.StateObserver);
    auto parts = _kit->MakeParts("Messaging", observer, diagnostics.IsAlertingEnabled);
    parts.MaxStartTime = settings.MaxStartTime;
    // Without alerting there is no engine to register at. The alert rules stay in the chain of
    // observers all the same.
    if (parts.Alerts) {
        RegisterMessagingAlerts(*parts.Alerts, diagnostics, _kit->Alerts());
        alertRules->RegisterAt(parts.Alerts, _kit->Alerts());
    }
    const auto timeout = settings.Connection.RequestTimeout;
    const CorbelHttpClientSettings http{.Timeout = timeout};
    // Only the matcher gets the authorized service; the connections below are made by the kit
    // without it. Both use the same request timeout.
    auto matcher = Make<MessagingMatcher>(settings.ServiceUrl, _getMatchingParameters, timeout,
                                          Make<TimeoutExecutor>(loggers, parts.Delays),
                                          _kit->MakeHttpClient(_authorizedHttp, http));
    // Has to come before the client is made, because the parts are moved into it.
    auto connections = _kit->MakeConnections(parts, settings.Connection, http);
    return Make<MessagingClient>(
        std::move(parts), settings,
        MessagingClient::Services{observer, std::move(matcher), std::move(connections), std::move(subscriptions)});
}

}  // namespace Messaging::V6
