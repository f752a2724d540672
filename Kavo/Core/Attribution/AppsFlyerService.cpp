/*
 * Waits for the login, then connects the attribution client to the link dispatcher and the id
 * provider. The dispatcher is subscribed before the client starts, because a client may raise
 * waiting links during its start. Dispose() cancels the work under way and drops both
 * subscriptions, so a client that lives on no longer reaches this turn.
 */
#include "Kavo/Core/Attribution/AppsFlyerService.h"

namespace Kavo::Core {

static const ClassLogger Log("AppsFlyerService");

void AppsFlyerService::Initialize(CancellationToken lifetimeToken) {
    _lifetime = CancellationSource(lifetimeToken);
    Forget(StartAsync(_lifetime.Token()), Log, _lifetime.Token());
}

void AppsFlyerService::Dispose() {
    _lifetime.Cancel();
    _linkReceived.Reset();
    _tokenRefreshed.Reset();
}

Task<> AppsFlyerService::StartAsync(CancellationToken token) {
    co_await _loginStateProvider->WaitForLoginAsync(token);
    token.ThrowIfCancelled();
    _linkReceived = _client->LinkReceived().Subscribe(_deepLinks.get(), &DeepLinkDispatcher::Receive);
    if (_pushTokens) {
        _tokenRefreshed = _pushTokens->TokenRefreshed().Subscribe(
            this,
            [](AppsFlyerService* self, const std::string& refreshed) { self->_client->SetUninstallToken(refreshed); });
        Forget(SendPushTokenAsync(token), Log, token);
    }
    auto start = co_await Settled(Attached(_client->StartAsync(), token));
    // Published even if the start failed, so that those who await the id get an empty one now and
    // not at their time limit. Only then is the error passed on.
    _idProvider->Publish(start.IsCompleted() ? start.Value() : "");
    start.Rethrow();
}

Task<> AppsFlyerService::SendPushTokenAsync(CancellationToken token) {
    const auto pushToken = co_await _pushTokens->GetTokenAsync(token);
    token.ThrowIfCancelled();
    if (!pushToken.empty()) {
        _client->SetUninstallToken(pushToken);
    }
}

}  // namespace Kavo::Core
