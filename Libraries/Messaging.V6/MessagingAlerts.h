#pragma once

#include "Libraries/Corbel.V6/Alerting/AlertEngine.h"
#include "Libraries/Messaging.V6/MessagingClientSettings.h"

namespace Messaging::V6 {

// Something that has to follow within a time did not.
class OverdueAlertProducer : public Object, public IAlertProducer {
public:
    struct Rule {
        std::string Begins;              // the event from which the time counts
        bool BeginsAnewEachTime = true;  // else from the first one
        std::string Ends;                // nothing is expected any more; may be empty
        bool HeedsNetwork = false;       // without a network nothing is expected, and the time counts from its return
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

// Confirmations go out, and in time.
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

// Those that the client's diagnostics ask for.
void RegisterMessagingAlerts(IAlertEngine& engine, const MessagingDiagnosticsConfig& diagnostics,
                             const Ref<AlertBuilder>& alertBuilder);

}  // namespace Messaging::V6
