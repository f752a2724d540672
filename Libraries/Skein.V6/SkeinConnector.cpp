/*
 * Finds the game's server and opens connections to it, first through Connect and later through
 * Reconnect. Both end in Take, which keeps the session id in _settings. FindServer fills _settings
 * from a match and hands them out again until Repeat marks the game as lost. MoveTo and Take
 * change these settings in place, so a match must have succeeded before either runs.
 */
#include "Libraries/Skein.V6/SkeinConnector.h"

#include "Libraries/Corbel.V6/Settings/ClientInfo.h"
#include "Libraries/Skein.V6/SkeinExceptions.h"

namespace Skein::V6 {

// A server that has refused a request would refuse it again, so only other failures are repeated.
static bool IsNoRefusal(const std::exception_ptr& failure) {
    // SkeinMatchingApiException carries the error as its cause, so the direct cause is examined. A
    // failure without one is repeated.
    const auto* known = As<Exception>(failure);
    const auto cause = known ? known->Cause() : nullptr;
    return !cause || !As<CorbelStatusHttpException>(cause);
}

SkeinConnector::SkeinConnector(ClientConnectorServices services, Ref<SkeinMatcher> matcher, Ref<SkeinObserver> observer,
                               const SkeinClientSettings& settings, CancellationToken ending)
    : ClientConnector(services, settings.StartRetryDelay),
      _log(services.LoggerFactory->Create<SkeinConnector>()),
      _matcher(std::move(matcher)),
      _observer(std::move(observer)),
      _reconnects(settings.Reconnects),
      _ending(std::move(ending)) {}

Task<Ref<IStream<SkeinMessage>>> SkeinConnector::Connect(CancellationToken token) {
    if (_isStopped) {
        throw SkeinClientInvalidStateException();
    }
    co_return Take(co_await ConnectUntilSuccess(std::move(token)));
}

Task<Ref<IStream<SkeinMessage>>> SkeinConnector::Reconnect(CancellationToken token) {
    if (_isStopped) {
        throw SkeinClientInvalidStateException();
    }
    Ref<ICorbelClient> connection;
    co_await Repeat(
        _reconnects, &IsNoRefusal,
        [this, &connection](CancellationToken attempting) {
            return TryToReconnect(&connection, std::move(attempting));
        },
        std::move(token));
    co_return Take(std::move(connection));
}

Task<> SkeinConnector::TryToReconnect(Ref<ICorbelClient>* connection, CancellationToken token) {
    token.ThrowIfCancelled();
    _observer->OnReconnect();
    auto attempt = co_await Settled(TryToConnect(token));
    if (!attempt.IsCompleted()) {
        // If the token has ended the attempt, this leaves before a failure is reported.
        token.ThrowIfCancelled();
        _observer->OnReconnectFailed(attempt.Error());
    }
    *connection = attempt.Value();
}

Task<> SkeinConnector::Repeat(SkeinReconnects reconnects, IsWorthRetrying isWorthRetrying, Attempt attempt,
                              CancellationToken token) {
    for (std::size_t failures = 0;; failures++) {
        auto outcome = co_await Settled(attempt(token));
        const auto& delays = reconnects.Delays;
        // With two delays, the attempts run with failures at 0, 1 and 2, and the third failure is
        // passed on. MatchesAtTheEnd allows a fourth attempt. Success and cancellation leave here
        // at once.
        if (!outcome.IsFailed() || !isWorthRetrying(outcome.Error()) ||
            failures == delays.size() + (reconnects.MatchesAtTheEnd ? 1 : 0)) {
            outcome.Rethrow();
            co_return;
        }
        if (failures == delays.size()) {
            // Makes FindServer ask for a new game in the last attempt, which follows without a
            // pause.
            _isGameLost = true;
            continue;
        }
        _log->Error(Text::Format("Connection attempt failed, {0} attempts left, next retry in {1}ms",
                                 delays.size() - failures, ToSeconds(delays[failures]) * 1000));
        // The token isn't watched here; TryToReconnect checks it when the next attempt begins.
        co_await Delays()->Delay(delays[failures], _ending);
    }
}

Task<ConnectionSettings> SkeinConnector::FindServer(CancellationToken token) {
    if (!_settings || _isGameLost) {
        const auto match = co_await _matcher->Match(std::move(token));
        ConnectionSettings settings(match.GameServerAddress, match.GameId);
        settings.AccessToken = match.GameAccessToken;
        settings.ClientInfo = CreateClientInfo(ClientInfo::OfThisDevice());
        settings.ExtraParams = {{"Migration-Mode", "v1"}};
        // Replaced only after the match has succeeded, so a failed match leaves the old game
        // known.
        _settings = std::move(settings);
        _isGameLost = false;
    }
    co_return *_settings;
}

Ref<IStream<SkeinMessage>> SkeinConnector::Take(Ref<ICorbelClient> connection) {
    _settings->SessionId = connection->SessionId();
    return MessagesOf<SkeinMessage>(std::move(connection));
}

void SkeinConnector::MoveTo(const std::string& address) {
    // Address and Uri have to change together, so both are taken from a temporary object.
    // SessionId and AccessToken stay, which lets the session go on.
    ConnectionSettings moved(address, _settings->Destination);
    _settings->Address = std::move(moved.Address);
    _settings->Uri = std::move(moved.Uri);
}

}  // namespace Skein::V6
