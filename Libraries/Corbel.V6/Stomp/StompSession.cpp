/*
 * Runs the client's side of STOMP on one connection. Start() sends CONNECT and SUBSCRIBE and waits
 * for the answers, which arrive through HandleReadAsync() and complete _connected or a wait in
 * _receipts. Then two background tasks watch for silence and send heart-beats until _stopping is
 * cancelled. Messages are held back until DeliverMessages(), then checked, handed on and
 * acknowledged. A stop first says goodbye if it is graceful, and EndWaits() finally releases
 * everyone who still waits.
 */
#include "Libraries/Corbel.V6/Stomp/StompSession.h"

#include "Base/Guid.h"

namespace Corbel::V6 {

static int Milliseconds(TimeSpan span) {
    return Narrow<int>(std::chrono::duration_cast<std::chrono::milliseconds>(span).count());
}

// Individual acknowledges one message at a time. In STOMP, "client" also covers the messages
// before the acknowledged one.
static const char* AckModeName(ClientAckMode mode) {
    return mode == ClientAckMode::None ? "auto" : mode == ClientAckMode::Individual ? "client-individual" : "client";
}

StompSession::StompSession(StompServices services, const CorbelClientSettings& settings,
                           const ConnectionSettings& connectionSettings)
    : _log(services.LoggerFactory->CreateTracked<StompSession>()),
      _services(std::move(services)),
      _settings(settings),
      _host(connectionSettings.Host()),
      _destination(connectionSettings.Destination),
      _subscriptionId(Guid::New().Text()) {}

// The callbacks hold the session weakly, because the session owns _acks and strong references
// would keep both alive forever. An acknowledgement that comes after the session's end has nothing
// to do and counts as done.
void StompSession::Created() {
    auto self = Weak<StompSession>(Self(this));
    _acks = Make<ClientAcks>(
        _settings.AckMode, _services.Delays, _services.AckObserver,
        [self](std::string ackId, CancellationToken token) {
            auto session = self.lock();
            return session ? session->SendAck(std::move(ackId), std::move(token)) : ReadyTask();
        },
        [self](const std::exception_ptr& exception) {
            if (auto session = self.lock()) {
                session->_context->FireException(exception);
            }
        });
}

// Timeouts get a message of their own and other failures are wrapped as the cause of a
// StompException.
Task<> StompSession::Start(CancellationToken token) {
    auto outcome = co_await Settled(ShakeHands(token));
    if (As<TimeoutError>(outcome.Error())) {
        throw TimeoutError("Stomp handshake timeout");
    }
    if (outcome.IsFailed()) {
        throw StompException("Exception on stomp handshake", outcome.Error());
    }
    // Only success or a cancellation is left here, and the cancellation goes on unwrapped.
    outcome.Rethrow();
    auto delay = [&](TimeSpan duration) { return Make<ResettableDelay>(_services.Delays, _services.Clock, duration); };
    // The delays can't exist earlier, since the handshake settles their lengths. Until then they
    // are null, which OnDataReceived() and HandleWriteAsync() check.
    _silence = delay(std::chrono::milliseconds(_heartbeat.ReceiveIntervalMs));
    // The tolerance scales the agreed interval: with 0.5, for example, 10000 ms become 5000 ms, so
    // heart-beats leave well before the server expects them.
    _idleness = delay(std::chrono::milliseconds(
        static_cast<int>(_settings.HeartbeatTolerance * static_cast<float>(_heartbeat.SendIntervalMs))));
    Forget(ListenForHeartbeats());
    Forget(SendHeartbeats());
}

// Each of the two steps has the full RequestTimeout for itself, so the handshake can take up to
// twice as long. The heart-beats are negotiated in between, from the CONNECTED frame.
Task<> StompSession::ShakeHands(CancellationToken token) {
    StompHeartbeat offer{Milliseconds(_settings.SendHeartbeatInterval),
                         Milliseconds(_settings.ReceiveHeartbeatInterval)};
    auto connected = co_await _services.TimeoutExecutor->Execute(
        "Wait for connected frame", [&](CancellationToken limited) { return Connect(offer, limited); },
        _settings.RequestTimeout, token);
    _heartbeat = offer.NegotiateWith(StompHeartbeat::Parse(connected.Header("heart-beat")));
    _log->InfoFormat("Negotiated heartbeat settings {0}", _heartbeat);
    co_await _services.TimeoutExecutor->Execute(
        "Wait for subscribe ack", [&](CancellationToken limited) { return Subscribe(limited); },
        _settings.RequestTimeout, token);
}

Task<StompFrame> StompSession::Connect(StompHeartbeat offer, CancellationToken token) {
    StompFrame connect{.Command = StompCommand::Connect,
                       .Headers = {{"accept-version", "1.2"}, {"host", _host}, {"heart-beat", offer.Text()}}};
    co_await _context->WriteToNextNodeAsync(std::move(connect), token);
    // _connected exists from the start, so an answer that arrives before this line isn't lost.
    co_return co_await CancelledBy(_connected, token);
}

Task<> StompSession::Subscribe(CancellationToken token) {
    auto receiptId = Guid::New().Text();
    auto receipt = _receipts.Wait(receiptId, token);
    StompFrame subscribe{.Command = StompCommand::Subscribe,
                         .Headers = {{"ack", AckModeName(_settings.AckMode)},
                                     {"destination", _destination},
                                     {"id", _subscriptionId},
                                     {"receipt", receiptId}}};
    co_await _context->WriteToNextNodeAsync(std::move(subscribe), token);
    co_await receipt;
}

// Every frame counts as a sign of life, whatever its command, so the delay is reset before the
// switch. An ERROR frame or a command that only clients send fails the returned task.
Task<> StompSession::HandleReadAsync(StompFrame frame) {
    _log->TraceFormat("Stomp frame {0} received", frame);
    OnDataReceived();
    switch (frame.Command) {
        case StompCommand::Heartbeat:
            break;
        case StompCommand::Connected:
            // EndWaits() may have failed the wait already, so this only tries.
            _connected->TryComplete(std::move(frame));
            break;
        case StompCommand::Receipt:
            _receipts.Complete(frame.Header("receipt-id"));
            break;
        case StompCommand::Message:
            if (_isDelivering) {
                return Deliver(std::move(frame));
            }
            _early.push_back(std::move(frame));
            break;
        case StompCommand::Error:
            return FailedTask(
                std::make_exception_ptr(StompException("Stomp received Error frame: " + std::move(frame.Body))));
        default:
            return FailedTask(std::make_exception_ptr(
                StompException("Unexpected STOMP command " + Enums::Name(frame.Command) + " received")));
    }
    return ReadyTask();
}

// From here on HandleReadAsync() delivers directly. std::exchange() empties _early before the
// first delivery, so the loop has a list of its own that can't grow under it.
void StompSession::DeliverMessages() {
    _isDelivering = true;
    for (auto& frame : std::exchange(_early, {})) {
        // The messages stay in order, because only the acknowledgement after a delivery takes time.
        Forget(DeliverEarly(std::move(frame)));
    }
}

// Nobody awaits this task, so a failure is reported through the context instead.
Task<> StompSession::DeliverEarly(StompFrame frame) {
    auto outcome = co_await Settled(Deliver(std::move(frame)));
    if (outcome.IsFailed()) {
        _context->FireException(outcome.Error());
    }
}

// The order matters: the id enters the history only after the message was handed on, so one whose
// handover failed can still be accepted when it is repeated. The acknowledgement comes last, as it
// tells the server that the message has arrived.
Task<> StompSession::Deliver(StompFrame frame) {
    if (!IsNewMessage(frame)) {
        co_return;
    }
    // Both are copies, because the frame is moved away before they are used.
    auto id = frame.Header("message-id");
    auto ackId = frame.Header("ack");
    _services.AlertEventHandler->HandleEvent("MessageReceived", id);
    co_await _context->WriteToPreviousNodeAsync(std::move(frame), {});
    _services.History->Add(id);
    if (ackId.empty()) {
        _log->Warn("There is no ack header in message with id " + id);
        co_return;
    }
    co_await _acks->Ack(std::move(ackId));
}

// Refuses messages of another subscription, without an id, or with an id in the shared history.
// The id is checked for blanks first, since the history can't tell such messages apart.
bool StompSession::IsNewMessage(const StompFrame& frame) const {
    const auto& subscription = frame.Header("subscription");
    const auto& id = frame.Header("message-id");
    if (subscription != _subscriptionId) {
        _log->Warn("Received message subscription id '" + subscription + "' doesn't match current subscription id " +
                   _subscriptionId);
        return false;
    }
    if (Text::Trim(id).empty()) {
        _log->Warn("Received stomp message without message id header");
        return false;
    }
    if (_services.History->Contains(id)) {
        _log->Warn("Message with id = " + id + " was already received");
        return false;
    }
    return true;
}

// Asks for no receipt, so the task ends with the write.
Task<> StompSession::SendAck(std::string ackId, CancellationToken token) {
    _log->TraceFormat("Send ack {0}", ackId);
    return _context->WriteToNextNodeAsync(
        {.Command = StompCommand::Ack, .Headers = {{"id", std::move(ackId)}, {"subscription", _subscriptionId}}},
        std::move(token));
}

Task<> StompSession::HandleWriteAsync(StompFrame frame, CancellationToken token) {
    // The header must be read before the frame is moved. StompMessageCodec puts the message's id
    // there.
    auto receipt = _receipts.Wait(frame.Header("receipt"), token);
    co_await _context->WriteToNextNodeAsync(std::move(frame), std::move(token));
    // The server has just heard from the client, so the next heart-beat can wait for a full
    // interval again.
    if (_idleness) {
        _idleness->Reset();
    }
    co_await receipt;
}

void StompSession::OnDataReceived() {
    if (_silence) {
        _silence->Reset();
    }
}

// Each arriving frame starts the delay again, so it runs out only after unbroken silence. A stop
// cancels it, and then nothing is reported.
Task<> StompSession::ListenForHeartbeats() {
    if (co_await Quietly(_silence->Delay(_stopping.Token()))) {
        _context->FireException(std::make_exception_ptr(
            HeartbeatLostException("Receive heartbeat lost after " + std::to_string(_heartbeat.ReceiveIntervalMs))));
    }
}

Task<> StompSession::SendHeartbeats() {
    while (co_await Quietly(_idleness->Delay(_stopping.Token()))) {
        // The empty braces make a default frame, which is a heart-beat.
        auto outcome = co_await Settled(_context->WriteToNextNodeAsync({}, _stopping.Token()));
        if (!outcome.IsCompleted()) {
            // The server ends the connection if it gets no heart-beats.
            _log->Warn("Send heartbeat stopped because of exception", outcome.Error());
            co_return;
        }
    }
}

// The goodbye needs an open connection, so it happens before the stream stops. It has 5 seconds,
// and its failure is only logged so that the stop goes on. Heart-beats continue meanwhile, since
// _stopping is cancelled after it.
Task<> StompSession::BeforeStreamStop(bool graceful) {
    if (graceful) {
        _log->Info("Graceful stop");
        auto outcome = co_await Settled(_services.TimeoutExecutor->Execute(
            "Stomp close handshake", [this](CancellationToken limited) { return TakeLeave(limited); }, Seconds(5),
            _services.Disposing));
        if (!outcome.IsCompleted()) {
            _log->Warn("Graceful stop failed", outcome.Error());
        }
    }
    _stopping.Cancel();
}

// A receipt also completes earlier waits, so the answer to DISCONNECT ends the writes that are
// still pending too.
Task<> StompSession::TakeLeave(CancellationToken token) {
    auto receiptId = Guid::New().Text();
    auto receipt = _receipts.Wait(receiptId, token);
    co_await _context->WriteToNextNodeAsync({.Command = StompCommand::Disconnect, .Headers = {{"receipt", receiptId}}},
                                            std::move(token));
    co_await receipt;
}

Task<> StompSession::AfterStreamStop(bool) {
    EndWaits();
    return ReadyTask();
}

Task<> StompSession::DisposeAsync() {
    EndWaits();
    return ReadyTask();
}

// Runs after a stop and again on disposal, so each step must bear being repeated. Failing
// _connected frees a Start() that still waits for the server, and closing _receipts fails the
// pending writes.
void StompSession::EndWaits() {
    _stopping.Cancel();
    _acks->Stop();
    _connected->TryFail(std::make_exception_ptr(StoppedException("Stream has been stopped")));
    _receipts.Close();
}

}  // namespace Corbel::V6
