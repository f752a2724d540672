#pragma once

#include "Libraries/Corbel.V6/Alerting/IAlertEventHandler.h"
#include "Libraries/Corbel.V6/Settings/ConnectionSettings.h"
#include "Libraries/Corbel.V6/Settings/CorbelClientSettings.h"
#include "Libraries/Corbel.V6/Stomp/ClientAcks.h"
#include "Libraries/Corbel.V6/Stomp/Receipts.h"
#include "Libraries/Corbel.V6/Stomp/StompFrame.h"
#include "Libraries/Corbel.V6/Streams/Controllers/IStreamControllerHandler.h"
#include "Libraries/Corbel.V6/Streams/Delays/ResettableDelay.h"
#include "Libraries/Corbel.V6/Utils/MessageHistory.h"
#include "Libraries/Corbel.V6/Utils/TimeoutExecutor.h"

namespace Corbel::V6 {

// Nothing has arrived from the server for too long.
class HeartbeatLostException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "HeartbeatLostException"; }
};

// What the sessions of one client share.
struct StompServices {
    Ref<ICorbelLoggerFactory> LoggerFactory;
    Ref<IDelays> Delays;
    Ref<IClock> Clock;
    Ref<TimeoutExecutor> TimeoutExecutor;
    // Shared by all connections, because the next one may repeat messages that this one has brought.
    Ref<MessageHistory> History;
    Ref<IMultipleClientAckObserver> AckObserver;
    Ref<IAlertEventHandler> AlertEventHandler;
    CancellationToken Disposing;  // when cancelled, a stop no longer waits for the server's answer
};

// Speaks STOMP on one connection: shakes hands, subscribes to the destination, and sends and expects heart-beats.
// Acknowledges each message once it is queued for the reader. A write ends when its receipt arrives.
class StompSession : public Object, public IStreamControllerHandler<StompFrame> {
public:
    StompSession(StompServices services, const CorbelClientSettings& settings,
                 const ConnectionSettings& connectionSettings);
    void Created() override;

    // Delivers the messages that have arrived, and all that follow. They wait for this call because the connection may
    // still be discarded; the server then repeats them on the next one.
    void DeliverMessages();
    // Must be called whenever data arrives, as a sign that the server is alive.
    void OnDataReceived();

    void Registered(Ref<IStreamControllerContext<StompFrame>> context) override { _context = std::move(context); }
    Task<> Start(CancellationToken token) override;
    Task<> BeforeStreamStop(bool graceful) override;
    Task<> AfterStreamStop(bool graceful) override;
    Task<> HandleWriteAsync(StompFrame frame, CancellationToken token) override;
    Task<> HandleReadAsync(StompFrame frame) override;
    Task<> DisposeAsync() override;

private:
    Task<> ShakeHands(CancellationToken token);
    Task<StompFrame> Connect(StompHeartbeat offer, CancellationToken token);
    Task<> Subscribe(CancellationToken token);
    Task<> TakeLeave(CancellationToken token);
    Task<> SendAck(std::string ackId, CancellationToken token);
    Task<> ListenForHeartbeats();
    Task<> SendHeartbeats();
    bool IsNewMessage(const StompFrame& frame) const;
    Task<> Deliver(StompFrame frame);
    Task<> DeliverEarly(StompFrame frame);
    void EndWaits();

    const Ref<const CorbelLogger> _log;
    const StompServices _services;
    const CorbelClientSettings _settings;
    const std::string _host;
    const std::string _destination;
    const std::string _subscriptionId;
    Ref<IStreamControllerContext<StompFrame>> _context;
    Ref<CompletionSource<StompFrame>> _connected = std::make_shared<CompletionSource<StompFrame>>();
    Receipts _receipts;
    Ref<ClientAcks> _acks;
    bool _isDelivering = false;
    std::vector<StompFrame> _early;  // messages that arrived before DeliverMessages()
    CancellationSource _stopping;
    StompHeartbeat _heartbeat;
    Ref<ResettableDelay> _silence;  // over when the server has been silent for too long
    Ref<ResettableDelay> _idleness;
};

}  // namespace Corbel::V6
