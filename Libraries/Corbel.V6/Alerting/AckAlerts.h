#pragma once

#include <deque>

#include "Libraries/Corbel.V6/Alerting/Alert.h"
#include "Libraries/Corbel.V6/Events/ICorbelObserver.h"

namespace Corbel::V6 {

// Tells the alert engine of acknowledgements that are sent in batches.
class AlertMultipleClientAckObserver : public Object, public IMultipleClientAckObserver {
public:
    explicit AlertMultipleClientAckObserver(Ref<IAlertEventHandler> engine) : _engine(std::move(engine)) {}
    void OnAckRequested(const std::string& ackId) override { _engine->HandleEvent("MultipleAckRequested", ackId); }
    void OnAckCompleted(const std::string& ackId) override { _engine->HandleEvent("MultipleAckCompleted", ackId); }
    void OnStop() override { _engine->HandleEvent("MultipleAckStopped"); }

private:
    const Ref<IAlertEventHandler> _engine;
};

// Raises an alert if an acknowledgement is sent more than ten seconds after it was requested, if one is sent that
// nobody requested, or if more than 35 are waiting.
class TimeToAckAlertProducer : public Object, public IAlertProducer {
public:
    TimeToAckAlertProducer(Ref<AlertBuilder> alertBuilder, Ref<IClock> clock)
        : _alertBuilder(std::move(alertBuilder)), _clock(std::move(clock)) {}
    std::optional<Alert> ProduceAlertOnEvent(const AlertEngineEvent& event) override;

private:
    struct Requested {
        std::string AckId;
        TimeSpan Time;
    };
    std::optional<Alert> OnCompleted(const std::string& ackId);

    const Ref<AlertBuilder> _alertBuilder;
    const Ref<IClock> _clock;
    std::deque<Requested> _requested;
};

// Raises an alert if a message isn't consumed within two seconds, or if messages aren't consumed in the order of
// receipt.
class MessageConsumptionAlertProducer : public Object, public IAlertProducer {
public:
    explicit MessageConsumptionAlertProducer(Ref<AlertBuilder> alertBuilder) : _alertBuilder(std::move(alertBuilder)) {}
    std::optional<Alert> ProduceAlertOnEvent(const AlertEngineEvent& event) override;

private:
    struct Received {
        std::string MessageId;
        TimeSpan Time;
    };

    const Ref<AlertBuilder> _alertBuilder;
    std::deque<Received> _received;
};

}  // namespace Corbel::V6
