/*
 * Passes frames through and learns from them what was agreed: the offer from CONNECT, the answer
 * from CONNECTED, and the end of the handshake from the receipt for SUBSCRIBE. From then on it
 * notes when heart-beats are written, and a failed read is judged by that time.
 */
#include "Libraries/Corbel.V6/Stomp/StompHeartbeatCheck.h"

namespace Corbel::V6 {

Task<StompFrame> StompHeartbeatCheck::ReadAsync(CancellationToken token) {
    auto outcome = co_await Settled(_next->ReadAsync(token));
    if (outcome.IsCompleted()) {
        auto frame = outcome.Value();
        if (!_lastSent) {
            FollowHandshake(frame);
        }
        co_return frame;
    }
    auto interval = std::chrono::milliseconds(_heartbeat.SendIntervalMs);
    auto isSilent = _lastSent && interval > TimeSpan::zero() && _clock->Elapsed() - *_lastSent >= interval;
    // A deliberate stop keeps its own error, and so does a cancelled read.
    if (isSilent && outcome.IsFailed() && !As<StoppedException>(outcome.Error())) {
        throw HeartbeatSendException("Heartbeat was not send during " + std::to_string(interval.count()) + " ms");
    }
    outcome.Rethrow();
    co_return StompFrame();
}

void StompHeartbeatCheck::FollowHandshake(const StompFrame& frame) {
    if (frame.Command == StompCommand::Connected) {
        _heartbeat = _heartbeat.NegotiateWith(StompHeartbeat::Parse(frame.Header("heart-beat")));
    } else if (frame.Command == StompCommand::Receipt && frame.Header("receipt-id") == _subscriptionReceipt) {
        // Once this is set, ReadAsync() looks at no more frames, and the silence is measured from
        // here until the first heart-beat.
        _lastSent = _clock->Elapsed();
    }
}

Task<> StompHeartbeatCheck::WriteAsync(StompFrame frame, CancellationToken token) {
    if (frame.Command == StompCommand::Connect) {
        _heartbeat = StompHeartbeat::Parse(frame.Header("heart-beat"));
    } else if (frame.Command == StompCommand::Subscribe) {
        _subscriptionReceipt = frame.Header("receipt");
    }
    // Must be read before the frame is moved away.
    auto isHeartbeat = frame.Command == StompCommand::Heartbeat;
    co_await _next->WriteAsync(std::move(frame), std::move(token));
    if (isHeartbeat && _lastSent) {
        _lastSent = _clock->Elapsed();
    }
}

}  // namespace Corbel::V6
