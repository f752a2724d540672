/*
 * Signs in with Game Center in two stages: the shared authentication finds out whether a player is
 * there, then the provider checks his id and fetches the signature for the server.
 */
#include "Kavo/Features/Accounts/AppleGameCenter/AppleGameCenterAccountProvider.h"

#include "Kavo/Core/UserService/ClientInfoProvider.h"

namespace Kavo::Features::Accounts {

static const ClassLogger Log("AppleGameCenterAccountProvider");

static constexpr double LongestWait = 30;

Task<bool> GameCenterAuthentication::TryAuthenticateAsync(CancellationToken token) {
    if (_adapter->IsAuthenticated()) {
        co_return true;
    }
    // The task is kept even after it has ended, so later calls wait for the same one and see its
    // outcome again.
    if (!_authentication) {
        _authentication = _adapter->AuthenticateAsync();
    }
    CancellationSource limit;
    limit.CancelAfter(Seconds(LongestWait), Time::Scaled);
    const auto wait = co_await Settled(Attached(*_authentication, CancellationSource(token, limit.Token()).Token()));
    co_await MainThread();
    // Has to come before the check below, as a cancellation by the caller also ends the wait as
    // cancelled and would pass for a timeout.
    token.ThrowIfCancelled();
    if (wait.IsCancelled()) {
        Log->Info("Game Center authentication timed out");
    } else if (const auto* refusal = As<SignInError>(wait.Error())) {
        Log->Info("Game Center authentication failed: " + refusal->Code);
    } else {
        wait.Rethrow();
    }
    // Asked again even after a timeout or a refusal, since the adapter's state decides and not how
    // the wait ended.
    co_return _adapter->IsAuthenticated();
}

Task<Ref<UserService::IAuthenticator>> AppleGameCenterAccountProvider::AuthenticateAsync(CancellationToken token) {
    if (!co_await _authentication->TryAuthenticateAsync(token)) {
        co_return nullptr;
    }
    const auto& adapter = _authentication->Adapter();
    const auto player = adapter->TeamPlayerId();
    // Game Center gives one of these texts if it doesn't know the player's id.
    if (player.empty() || player == "UnknownID" || player == "Unavailable Player Identification") {
        throw SignInError("invalid_team_player_id", "Invalid Game Center teamPlayerId");
    }
    auto signature = co_await adapter->FetchIdentityAsync(token);
    signature.TeamPlayerId = player;
    co_return Make<UserService::AppleGameCenterAuthenticator>(ClientTypeName, std::move(signature));
}

}  // namespace Kavo::Features::Accounts
