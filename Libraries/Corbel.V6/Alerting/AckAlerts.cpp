/*
 * Two rules that the alert engine feeds with events, one for acknowledgements and one for the
 * consumption of messages. Each keeps a queue in order of arrival, so the front is the oldest
 * entry and the only one whose age needs checking. The first rule reads its own clock, while the
 * second relies on the engine's time, which stands still during a pause. Neither locks, because
 * events come one at a time.
 */
#include "Libraries/Corbel.V6/Alerting/AckAlerts.h"

namespace Corbel::V6 {

static constexpr std::size_t maxRequested = 35;
static constexpr auto maxTimeToAck = Seconds(10);
static constexpr auto maxTimeToConsume = Seconds(2);

std::optional<Alert> TimeToAckAlertProducer::ProduceAlertOnEvent(const AlertEngineEvent& event) {
    if (event.EventType == "MultipleAckStopped") {
        // A completion that still arrives for one of these counts as unexpected.
        _requested.clear();
    } else if (event.EventType == "MultipleAckRequested") {
        // Checked before adding, so 35 requests may wait and the 36th raises the alert.
        if (_requested.size() == maxRequested) {
            return _alertBuilder->Build("AckBufferOverflow", "Ack buffer is too long");
        }
        _requested.push_back({event.Text(), _clock->Elapsed()});
    } else if (event.EventType == "MultipleAckCompleted") {
        return OnCompleted(event.Text());
    }
    return std::nullopt;
}

std::optional<Alert> TimeToAckAlertProducer::OnCompleted(const std::string& ackId) {
    auto found = std::ranges::find(_requested, ackId, &Requested::AckId);
    if (found == _requested.end()) {
        return _alertBuilder->Build("UnexpectedAckReceived", "Received ACK completion for not requested ACK");
    }
    // The oldest request counts, not the one found, as this acknowledgement covers both. With
    // requests at 0 s and 9 s, completing the second at 11 s is too late.
    if (_clock->Elapsed() - _requested.front().Time > maxTimeToAck) {
        return _alertBuilder->Build("AckTimeExceeded", "Ack time is not completed in 10000 ms");
    }
    // An acknowledgement also counts for the messages before its own.
    _requested.erase(_requested.begin(), found + 1);
    return std::nullopt;
}

std::optional<Alert> MessageConsumptionAlertProducer::ProduceAlertOnEvent(const AlertEngineEvent& event) {
    if (event.EventType == "MessageSkipped") {
        // Only this message goes: those received before it may not have been consumed yet.
        std::erase_if(_received, [id = event.Text()](const auto& received) { return received.MessageId == id; });
        return std::nullopt;
    }
    // Comes before the event's own handling, so an "EngineTick" can reveal a late message, and a
    // message consumed too late raises this alert even if its order is right.
    if (!_received.empty() && event.EngineTime - _received.front().Time > maxTimeToConsume) {
        return _alertBuilder->Build("ExceededMessageConsumptionTime",
                                    "Message " + _received.front().MessageId + " exceeded consumption time");
    }
    if (event.EventType == "MessageReceived") {
        _received.push_back({event.Text(), event.EngineTime});
    } else if (event.EventType == "MessageConsumed") {
        auto consumed = event.Text();
        if (_received.empty()) {
            return _alertBuilder->Build("UnexpectedMessageConsumption",
                                        "Consumed unexpected message '" + consumed + "'");
        }
        // Moved out first, because pop_front destroys the entry.
        auto expected = std::move(_received.front().MessageId);
        _received.pop_front();
        // If A and B were received and B is consumed first, the alert says "Expected A, consumed
        // B".
        if (expected != consumed) {
            return _alertBuilder->Build("InvalidMessageOrder", "Expected " + expected + ", consumed " + consumed);
        }
    }
    return std::nullopt;
}

}  // namespace Corbel::V6
