#pragma once

#include "Base/Clock.h"
#include "Libraries/Corbel.V6/Stomp/StompFrame.h"
#include "Libraries/Corbel.V6/Streams/IStream.h"

namespace Corbel::V6 {

// The connection was lost after the client had sent no heart-beat for too long, so the server has probably closed it.
class HeartbeatSendException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "HeartbeatSendException"; }
};

// Throws a HeartbeatSendException in place of the original error if the connection is lost after the client has sent no
// heart-beat in time.
class StompHeartbeatCheck : public Object, public IStream<StompFrame> {
public:
    StompHeartbeatCheck(Ref<IStream<StompFrame>> next, Ref<IClock> clock)
        : _next(std::move(next)), _clock(std::move(clock)) {}

    Task<> Start(CancellationToken token) override { return _next->Start(std::move(token)); }
    Task<> Stop(bool graceful) override { return _next->Stop(graceful); }
    Task<> DisposeAsync() override { return _next->DisposeAsync(); }
    Task<StompFrame> ReadAsync(CancellationToken token) override;
    Task<> WriteAsync(StompFrame frame, CancellationToken token) override;

private:
    void FollowHandshake(const StompFrame& frame);

    const Ref<IStream<StompFrame>> _next;
    const Ref<IClock> _clock;
    StompHeartbeat _heartbeat;  // the client's offer, then what was agreed
    std::string _subscriptionReceipt;
    std::optional<TimeSpan> _lastSent;  // the time of the last heart-beat; empty during the handshake
};

}  // namespace Corbel::V6
