#pragma once

#include "Base/Clock.h"
#include "Libraries/Corbel.V6/Stomp/StompFrame.h"
#include "Libraries/Corbel.V6/Streams/IStream.h"

namespace Corbel::V6 {

// The server dropped the connection, as it should when the client hasn't let it know in time that it is there.
class HeartbeatSendException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "HeartbeatSendException"; }
};

// Tells a connection that the client lost by its own silence from one that broke.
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
    StompHeartbeat _heartbeat;  // offered, then agreed
    std::string _subscriptionReceipt;
    std::optional<TimeSpan> _lastSent;  // from the end of the handshake
};

}  // namespace Corbel::V6
