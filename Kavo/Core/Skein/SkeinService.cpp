/*
 * Runs one game session at a time. ConnectAsync() stores the options and ReconnectAsync() uses
 * them again; both go through BeginSession(), which cancels the connect before it, and
 * StartClient(), which ends the old session before it creates the next client. The subscriptions
 * are handed to each new client, so they outlast a session. Calls that overlap meet in
 * _connecting, which tells an older one that it was overtaken, and in _leaving, which lets them
 * wait for the same client to end.
 */
#include "Kavo/Core/Skein/SkeinService.h"

#include "Kavo/Core/Messaging/ClientHosting.h"

namespace Kavo::Core {

using namespace ::Skein::V6;
namespace SkeinErrors = Errors::Infrastructure::Skein;

static const ClassLogger Log("SkeinService");

void SkeinService::Dispose() {
    if (std::exchange(_isDisposed, true)) {
        return;
    }
    _listeners.clear();
    _connecting.Cancel();
    // EndSession() leaves _lastClient set, so there may be two clients to end here: the running
    // one and one that is still stopping.
    for (const auto& client : {std::exchange(_client, nullptr), std::exchange(_lastClient, nullptr)}) {
        if (client) {
            Forget(EndClient(client));
        }
    }
}

Task<SkeinConnectionResult> SkeinService::ConnectAsync(std::string gameType, Parameters parameters,
                                                       CancellationToken token) {
    // Stored before the attempt, so ReconnectAsync() has options even if this connect fails.
    _options = SkeinStartOptions{std::move(gameType), std::move(parameters)};
    return BeginSession(nullptr, std::move(token));
}

Task<SkeinConnectionResult> SkeinService::ReconnectAsync(std::function<Task<>()> reconnecting,
                                                         CancellationToken token) {
    return BeginSession(std::move(reconnecting), std::move(token));
}

Task<SkeinConnectionResult> SkeinService::BeginSession(std::function<Task<>()> reconnecting, CancellationToken token) {
    if (_isDisposed) {
        co_return SkeinConnectionResult{.Exception = std::make_exception_ptr(DisposedError("SkeinService"))};
    }
    // The new source is in place before the old one is cancelled, so whatever the cancellation
    // sets off already finds the new one.
    std::exchange(_connecting, CancellationSource()).Cancel();
    // Kept apart from the caller's token, to tell the two cancellations apart: a call that was
    // overtaken leaves the cleanup to the next one, while one that its caller cancelled still ends
    // its own session below.
    const auto current = _connecting.Token();
    const CancellationSource connecting(token, current);
    auto started = co_await Settled(StartClient(std::move(reconnecting), connecting.Token()));
    co_await MainThread();
    // Has to come before _options is touched. They may already belong to a later connect, which
    // must not get this session's access token.
    if (current.IsCancelled()) {
        // The call that came next ends the client.
        co_return SkeinConnectionResult{.Exception = std::make_exception_ptr(OperationCanceled())};
    }
    if (!started.IsCompleted()) {
        // The failed client is already in _client, and its listeners are subscribed; this removes
        // both.
        co_await EndSession();
        co_return SkeinConnectionResult{.Exception = started.Error()};
    }
    // By this token the service knows the game again when the client reconnects.
    _options->MatchingParameters["accessToken"] = JsonValue(started.Value().AccessToken);
    co_return SkeinConnectionResult{.ConnectionSettings = started.Value()};
}

Task<ConnectionSettings> SkeinService::StartClient(std::function<Task<>()> reconnecting, CancellationToken token) {
    co_await EndSession();
    if (reconnecting) {
        co_await reconnecting();
        co_await MainThread();
    }
    // A later call may have cancelled this one during the waits above. Without the check, a client
    // would be created for a session that nobody wants any more.
    token.ThrowIfCancelled();
    if (!_options) {
        throw InvalidOperationError("Matching options is not set");
    }
    // Comes before the client exists, so that no event of its start goes unheard. EndSession() has
    // cleared the former listeners, so none is there twice.
    Listen();
    // Assigned before Start() is awaited, so that EndSession() can find and stop a client that is
    // still connecting.
    _client = _clients->Create({.ServiceUrl = _server->SkeinBaseUrl(),
                                .Listener = _observer,
                                .Events = {.Level = EventLevel::Info, .Observer = _observer}},
                               *_options, _subscriptions);
    co_return co_await _client->Start(std::move(token));
}

Task<> SkeinService::DisconnectAsync() {
    std::exchange(_connecting, CancellationSource()).Cancel();
    return EndSession();
}

// Takes the client out of _client before the first wait, so SendAsync() refuses from then on. A
// second call finds no client but still waits for _leaving.
Task<> SkeinService::EndSession() {
    _listeners.clear();
    if (_client) {
        _lastClient = std::exchange(_client, nullptr);
        // The client is a parameter, not a capture: parameters live in the coroutine's frame,
        // while captures would be gone with the temporary lambda at its first suspension.
        _leaving = [](Ref<SkeinClient> client) -> Task<> {
            (void)co_await Settled(client->Stop());
            co_await MainThread();
            co_await client->DisposeAsync();
            co_await MainThread();
        }(_lastClient);
    }
    if (_leaving) {
        co_await _leaving;
    }
}

Task<> SkeinService::SendAsync(std::string type, std::string payload, std::nullptr_t) {
    if (!_client) {
        throw InvalidOperationError("There is no game session");
    }
    // Settled() holds a failure back until the main thread is reached, so the caller gets success
    // and error alike there.
    auto sent = co_await Settled(_client->SendAsync(std::move(type), std::move(payload)));
    co_await MainThread();
    sent.Rethrow();
}

void SkeinService::HandleReporting(const std::string& type, const std::function<void()>& handle) {
    try {
        handle();
    } catch (...) {
        ErrorHandler::Report(SkeinErrors::MessageHandlingFailedError, "Message handling failed for type '" + type + "'",
                             std::current_exception());
    }
}

void SkeinService::Listen() {
    const auto listen = [this](auto& event, auto handler) {
        _listeners.push_back(event.Subscribe(this, std::move(handler)));
    };
    listen(_application->ApplicationPause(), [](SkeinService*) { Log->Info("Application paused"); });
    listen(_application->ApplicationResume(), [](SkeinService*) { Log->Info("Application resumed"); });
    listen(_observer->ConnectionInterrupted(), [](SkeinService*) {
        ErrorHandler::Report(SkeinErrors::ConnectionInterruptedWarning, "Connection interrupted");
    });
    listen(_observer->ConnectionRestored(), [](SkeinService*) { Log->Info("Connection restored"); });
    listen(_observer->MessageHandlingFailed(),
           [](SkeinService*, const std::string& type, const std::exception_ptr& reason) {
               // Rethrown so that HandleReporting() catches it, and failures in the client are
               // reported just like those in a subscriber's handler.
               HandleReporting(type, [&] { std::rethrow_exception(reason); });
           });
    listen(_observer->ClientTerminated(), [](SkeinService*, const std::exception_ptr& reason) {
        ErrorHandler::Report(SkeinErrors::ClientTerminatedError, "Client terminated", reason);
    });
}

}  // namespace Kavo::Core
