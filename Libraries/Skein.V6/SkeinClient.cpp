/*
 * Runs one game session on a stack of streams: the connector is the source, the migration stream
 * wraps it, the resilient stream wraps that, and subscriptions are outermost. Starting and sending
 * go through Run, while the overridden Connect, Disconnect and OnStop open and close the stack.
 * Sends take turns on one lock and can all be ended through _sending. Once the session has
 * connected, an error goes to _termination and not to the sender.
 */
#include "Libraries/Skein.V6/SkeinClient.h"

#include "Libraries/Corbel.V6/Streams/Decorators/ResilientStream.h"
#include "Libraries/Corbel.V6/Streams/StreamBuilder.h"
#include "Libraries/Skein.V6/SkeinExceptions.h"

namespace Skein::V6 {

// Whether restarting the stream can continue the session: after the game has moved, or if the server no longer knows
// the connection. Connections repair everything else themselves.
static bool IsRecoverable(const std::exception_ptr& failure) {
    const auto* connection = As<CorbelConnectionException>(failure);
    return As<CorbelAddressExpiredException>(failure) ||
           (connection && connection->Cause() && As<TransportInvalidRequestException>(connection->Cause()));
}

static Ref<IStream<SkeinMessage>> MakeStream(const ClientParts& parts, const SkeinClientSettings& settings,
                                             Ref<SkeinObserver> observer, Ref<SkeinConnector> connector) {
    // The order matters: the resilient stream has to be outside the migration stream, so that it
    // receives the expiry exception and can answer it with that stream's Restart.
    return StreamBuilder(parts.LoggerFactory)
        .WithSource<SkeinMessage>(connector)
        .WithDecorator([&](Ref<IRestartableStream<SkeinMessage>> inner) -> Ref<IRestartableStream<SkeinMessage>> {
            return Make<MigrationStream>(
                MigrationStream::Services{parts.LoggerFactory, parts.Delays, observer, connector}, settings,
                std::move(inner));
        })
        .WithDecorator([&](Ref<IRestartableStream<SkeinMessage>> inner) -> Ref<IStream<SkeinMessage>> {
            return Make<ResilientStream<SkeinMessage>>(
                parts.LoggerFactory, parts.Delays, std::move(inner),
                ResilienceSettings{.IsRecoverable = &IsRecoverable, .Observer = observer});
        })
        .Build();
}

// Members are initialised in the order of their declaration, so _connector exists when _messages
// is built on it. The observer is copied each time and not moved, because later initialisers still
// need it.
SkeinClient::SkeinClient(ClientParts parts, const SkeinClientSettings& settings, Services services)
    : ClientBase(std::move(parts)),
      _log(Parts().LoggerFactory->CreateTracked<SkeinClient>()),
      _termination(std::move(services.Termination)),
      _connector(Make<SkeinConnector>(ClientConnectorServices{Parts().LoggerFactory, Parts().Delays, Network(),
                                                              std::move(services.Connections), services.Observer},
                                      std::move(services.Matcher), services.Observer, settings,
                                      Parts().Disposing->Token())),
      _messages(Make<SubscribableStream<SkeinMessage>>(MakeStream(Parts(), settings, services.Observer, _connector),
                                                       std::move(services.Subscriptions), Parts().Runner,
                                                       services.Observer)) {}

void SkeinClient::Created() {
    ClientBase::Created();
    // The client owns _termination, so a strong reference in the action would keep both alive for
    // ever. Sends are cancelled before the stop, so that Disconnect needn't wait for them.
    _termination->SetAction([weak = Weak<SkeinClient>(Self(this))] {
        if (auto self = weak.lock()) {
            self->_sending.Cancel();
            Forget(self->RunStop());
        }
    });
}

bool SkeinClient::IsConnected() const {
    const auto state = State();
    return state == ClientState::Connecting || state == ClientState::Connected || state == ClientState::Interrupted;
}

Task<ConnectionSettings> SkeinClient::Start(CancellationToken token) {
    return Run([self = Self(this), token] { return self->StartGame(token); });
}

Task<ConnectionSettings> SkeinClient::StartGame(CancellationToken token) {
    auto started = co_await Settled(RunStart(std::move(token)));
    if (started.IsFailed()) {
        throw SkeinStartException(started.Error());
    }
    started.Rethrow();
    co_return _connector->Settings().value();
}

Task<> SkeinClient::Connect(CancellationToken token) {
    auto outcome = co_await Settled(_messages->Start(token));
    // A failure of the first connection is left to Start to report. A later one, such as after a
    // pause, has no such caller and ends the session through _termination.
    if (outcome.IsFailed() && _hasConnected && !token.IsCancelled()) {
        _termination->Terminate(outcome.Error());
    }
    outcome.Rethrow();
    _hasConnected = true;
    _isConnected = true;
}

Task<> SkeinClient::Disconnect(bool graceful) {
    // Taking the lock waits until the writes ahead of it are done, for at most five seconds. The
    // lock is released at once, since its result isn't kept. The exchange makes a repeated call
    // skip the wait.
    if (std::exchange(_isConnected, false) && graceful) {
        CancellationSource patience;
        patience.CancelAfter(Seconds(5), *Parts().Delays);
        (void)co_await Quietly(_writing.Enter(patience.Token()));
    }
    // Only a final stop cancels the remaining sends. During a pause they stay and go out after the
    // next connection.
    if (_connector->IsStopped()) {
        _sending.Cancel();
    }
    co_await _messages->Stop(graceful);
}

void SkeinClient::OnStop() {
    // From here on IsStopped is true, so Send refuses new messages and Disconnect cancels what is
    // left.
    _connector->Stop();
    _termination->Dispose();
    // While connected, sends still get their time in Disconnect. Otherwise there is no connection
    // to carry them, so they end now.
    if (!_isConnected) {
        _sending.Cancel();
    }
}

void SkeinClient::OnDispose() {
    _termination->Dispose();
    _sending.Cancel();
}

Task<> SkeinClient::SendAsync(std::string payloadType, std::string payload, CancellationToken token) {
    return Run([self = Self(this), message = SkeinMessage(std::move(payload), std::move(payloadType)), token] {
        return self->Send(message, token);
    });
}

Task<> SkeinClient::Send(SkeinMessage message, CancellationToken token) {
    // Has to come before the check of IsStopped, because termination also stops the client, and
    // the sender would then get an exception.
    if (_termination->HasTerminated()) {
        // The sender may not know yet that the session has ended.
        co_return;
    }
    if (_connector->IsStopped()) {
        throw SkeinClientInvalidStateException();
    }
    // Either the caller's token or the end of the session cancels the write.
    CancellationSource sending(token, _sending.Token());
    auto sent = co_await Settled(Write(std::move(message), sending.Token()));
    // Before the first connection, the start fails with the same error, and reports it.
    if (sent.IsFailed() && _hasConnected && !sending.IsCancelled()) {
        _log->Error("Exception on send", sent.Error());
        _termination->Terminate(sent.Error());
    }
}

Task<> SkeinClient::Write(SkeinMessage message, CancellationToken token) {
    // Held until the write is done, which keeps messages in order. If one write waits for a move,
    // those behind it wait for the lock.
    const auto turn = co_await _writing.Enter(token);
    co_await _messages->WriteAsync(std::move(message), token);
}

}  // namespace Skein::V6
