#pragma once

#include "Libraries/Corbel.V6/Alerting/AlertEngine.h"
#include "Libraries/Messaging.V6/MessagingClientSettings.h"

namespace Messaging::V6 {

// Raises an alert if an event that was due within a certain time doesn't come.
class OverdueAlertProducer : public Object, public IAlertProducer {
public:
    struct Rule {
        std::string Begins;              // the event that starts the time
        bool BeginsAnewEachTime = true;  // whether each such event starts the time anew, or only the first
        std::string Ends;                // the event after which nothing is due any more; may be empty
        // Whether nothing is due without a network. Then the time starts anew when the network returns.
        bool HeedsNetwork = false;
        TimeSpan Limit{};
        std::string AlertType;
        std::string Description;
    };
    OverdueAlertProducer(Rule rule, Ref<AlertBuilder> alertBuilder)
        : _rule(std::move(rule)), _alertBuilder(std::move(alertBuilder)) {}
    std::optional<Alert> ProduceAlertOnEvent(const AlertEngineEvent& event) override;

private:
    const Rule _rule;
    const Ref<AlertBuilder> _alertBuilder;
    std::optional<TimeSpan> _began;
    bool _hasNetwork = true;
};

// Raises an alert if a confirmation isn't sent, or too late.
class PendingConfirmationAlertProducer : public Object, public IAlertProducer {
public:
    PendingConfirmationAlertProducer(TimeSpan limit, Ref<AlertBuilder> alertBuilder)
        : _limit(limit), _alertBuilder(std::move(alertBuilder)) {}
    std::optional<Alert> ProduceAlertOnEvent(const AlertEngineEvent& event) override;

private:
    const TimeSpan _limit;
    const Ref<AlertBuilder> _alertBuilder;
    std::vector<std::pair<std::string, TimeSpan>> _pending;  // the oldest first
};

// Registers the alerts that the client's diagnostics ask for.
void RegisterMessagingAlerts(IAlertEngine& engine, const MessagingDiagnosticsConfig& diagnostics,
                             const Ref<AlertBuilder>& alertBuilder);

}  // namespace Messaging::V6
