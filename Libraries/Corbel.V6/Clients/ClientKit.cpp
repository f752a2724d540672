#include "Libraries/Corbel.V6/Clients/ClientKit.h"

#include "Libraries/Corbel.V6/Alerting/AckAlerts.h"
#include "Libraries/Corbel.V6/Auth/CorbelAuthService.h"

namespace Corbel::V6 {

static CorbelLogConfiguration WithMemory(CorbelLogConfiguration configuration, Ref<EmergencyLog> memory) {
    configuration.Targets.push_back(std::move(memory));
    return configuration;
}

ClientKit::ClientKit(ClientHost host)
    : _host(std::move(host)),
      _emergencyLog(Make<EmergencyLog>(_host.Clock)),
      _loggerFactory(std::make_shared<CorbelLoggerFactory>(WithMemory(_host.Log, _emergencyLog))),
      _alertBuilder(Make<AlertBuilder>(_emergencyLog)) {}

ClientParts ClientKit::MakeParts(std::string name, Ref<ClientObserver> observer, bool hasAlerts) const {
    ClientParts parts{.Name = std::move(name),
                      .LoggerFactory = _loggerFactory,
                      .Clock = _host.Clock,
                      .Delays = _host.Delays,
                      .Runner = Make<TaskRunner>(),
                      .Observer = std::move(observer),
                      .Network = _host.Network,
                      .Application = _host.Application};
    if (hasAlerts) {
        parts.Alerts =
            Make<AlertEngine>(_loggerFactory, _alertBuilder, parts.Observer, _host.Clock, _host.Delays, parts.Runner);
        parts.Alerts->RegisterProducer(Make<TimeToAckAlertProducer>(_alertBuilder, _host.Clock));
        parts.Alerts->RegisterProducer(Make<MessageConsumptionAlertProducer>(_alertBuilder));
        parts.Observer->SetAlertEventHandler(parts.Alerts);
    }
    return parts;
}

Ref<ICorbelHttpClient> ClientKit::MakeHttpClient(Ref<Veltrano::Http::IHttpService> service,
                                                 CorbelHttpClientSettings settings) const {
    return Make<CorbelHttpClient>(_loggerFactory, std::move(service), _host.Delays, settings);
}

Ref<ICorbelClientFactory> ClientKit::MakeConnections(const ClientParts& parts, CorbelClientSettings settings,
                                                     CorbelHttpClientSettings http) const {
    CorbelClientServices services{
        .LoggerFactory = _loggerFactory,
        .Delays = _host.Delays,
        .Clock = _host.Clock,
        .AuthService = Make<CorbelAuthService>(_loggerFactory, MakeHttpClient(_host.Http, http)),
        .WebSocketFactory = _host.WebSockets,
        .LongPollingHttpClient = MakeHttpClient(_host.Http, {}),
        .Observer = parts.Observer,
        .History = _history,
        .Disposing = parts.Disposing->Token()};
    if (parts.Alerts) {
        services.AckObserver = Make<AlertMultipleClientAckObserver>(parts.Alerts);
        services.AlertEventHandler = parts.Alerts;
    }
    return Make<CorbelClientFactory>(std::move(services), std::move(settings));
}

}  // namespace Corbel::V6
