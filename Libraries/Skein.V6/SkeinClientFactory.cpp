/*
 * Assembles a SkeinClient from the settings and the shared kit. The parts build on one another:
 * the event broker feeds the observer, which goes into the client parts, and these are needed for
 * the connections. One termination and one observer are shared by the objects made here, so they
 * all report on the same session. Defaults step in where the settings give no matching API or
 * reconnect handler.
 */
#include "Libraries/Skein.V6/SkeinClientFactory.h"

#include "Libraries/Corbel.V6/Clients/EventAlerts.h"
#include "Libraries/Corbel.V6/Connection/TimeBasedConnectRetryStrategy.h"

namespace Skein::V6 {

namespace {

// Used if the settings have no reconnect handler, so the retry strategy always gets one.
struct SilentRetryHandler : ICorbelConnectRetryHandler {
    void OnRetry(ICorbelConnectRetryContext&) override {}
    void OnSuccess() override {}
    void OnFailure(const std::exception_ptr&) override {}
    void OnCancelled() override {}
};

}  // namespace

Ref<SkeinClient> SkeinClientFactory::Create(const SkeinClientSettings& settings, SkeinStartOptions options,
                                            Ref<SkeinSubscriptions> subscriptions) {
    const auto& loggers = _kit->LoggerFactory();
    const auto& [clock, delays] = std::tie(_kit->Host().Clock, _kit->Host().Delays);

    auto events = ConnectionEvents();
    std::ranges::move(SkeinEvents(), std::back_inserter(events));
    // Made before the alert engine is known, because the broker needs it as the target of its
    // events. It is registered with the engine further down.
    const auto alertRules = Make<EventAlerts>(
        std::vector<EventAlerts::Rule>{
            {"ConnectionInterrupted", "Connection interrupted",
             IsNamedAndDrawn("ConnectionInterrupted", settings.ConnectionInterruptedAlertPercent)},
            {"StartFailed", "Start failed", IsNamed("SkeinStartFailed")}},
        DecorateWithCommonDecorators(settings.Events, loggers));
    const auto eventBroker = Make<CorbelEventBroker>(EventSender{"skein", "6.4.0", "skein", ClientInfo::OfThisDevice()},
                                                     std::move(events), SkeinExceptionFormatter(), alertRules);

    const auto termination = Make<SkeinTermination>(settings.Listener, delays, settings.RecoveryTimeout);
    const auto observer = Make<SkeinObserver>(loggers, eventBroker, termination);
    auto parts = _kit->MakeParts("SKEIN", observer, settings.IsAlertingEnabled);
    parts.MaxStartTime = settings.MaxConnectTime;
    parts.PauseDelay = settings.PauseDeferDuration;
    // Without an engine, the rules stay unregistered and the external alerts receive none.
    if (parts.Alerts) {
        alertRules->RegisterAt(parts.Alerts, _kit->Alerts());
        for (const auto& alert : settings.ExternalAlerts) {
            // The producer is registered under the alert's name before the alert gets the engine
            // and can use it.
            parts.Alerts->RegisterProducer(Make<ExternalAlertProducer>(alert->Name(), _kit->Alerts()));
            alert->SetAlertEngine(parts.Alerts);
        }
    }
    const CorbelHttpClientSettings http{settings.Connection.RequestTimeout, settings.HttpRetriesCount,
                                        settings.HttpRetryDelay};
    auto matching = settings.MatchingApi;
    // An API from the settings takes the place of the HTTP one, and then the service URL and
    // matching path aren't used here.
    if (!matching) {
        matching = Make<SkeinMatchingApi>(settings.ServiceUrl + settings.MatchingPath,
                                          _kit->MakeHttpClient(_kit->Host().Http, http));
    }
    auto matcher = Make<SkeinMatcher>(std::move(matching), std::move(options));
    // A copy, because the settings are constant and the retry strategy is set for this client
    // alone.
    auto connection = settings.Connection;
    connection.ReconnectRetryStrategy = Make<TimeBasedConnectRetryStrategy>(
        loggers, settings.ReconnectHandler ? settings.ReconnectHandler : std::make_shared<SilentRetryHandler>(),
        settings.MaxReconnectTime, clock, Make<TimeoutExecutor>(loggers, delays));
    // Has to come before the client is made, because that moves the parts away.
    auto connections = _kit->MakeConnections(parts, std::move(connection), http);
    return Make<SkeinClient>(std::move(parts), settings,
                             SkeinClient::Services{observer, termination, std::move(matcher), std::move(connections),
                                                   std::move(subscriptions)});
}

}  // namespace Skein::V6
