/*
 * Combines the login state with the messaging connection into one answer, worked out anew at each
 * call, so no copy of it can become outdated. Only the waits need the subscription to restored
 * connections.
 */
#pragma once

#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Kavo/Core/Messaging/IMessagingService.h"
#include "Kavo/Core/Messaging/IOnlineSessionService.h"

namespace Kavo::Core {

class OnlineSessionService final : public Object, public IOnlineSessionService {
public:
    OnlineSessionService(Ref<ILoginStateProvider> login, Ref<IMessagingService> messaging)
        : _login(std::move(login)), _messaging(std::move(messaging)) {}

    // Must run before a wait can end by a restored connection, as it makes the subscription.
    void Initialize();
    // Cancels all waits for an online session.
    void Dispose() override;

    bool IsOnline() const override { return _login->IsLoggedIn() && _messaging->IsConnected(); }
    Task<> WaitForOnlineSessionAsync(CancellationToken token) override;

private:
    void OnConnectionRestored();

    const Ref<ILoginStateProvider> _login;
    const Ref<IMessagingService> _messaging;
    Ref<CompletionSource<>> _online;  // while somebody waits
    Subscription _restored;
};

}  // namespace Kavo::Core
