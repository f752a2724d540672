#pragma once

#include "Kavo/Core/Attribution/AppsFlyerIdProvider.h"
#include "Kavo/Core/Attribution/DeepLinkDispatcher.h"
#include "Kavo/Core/Attribution/IAttributionClient.h"
#include "Kavo/Core/Attribution/IFcmTokenProvider.h"
#include "Kavo/Core/Login/ILoginStateProvider.h"

namespace Kavo::Core {

class IAppsFlyerService {
public:
    virtual ~IAppsFlyerService() = default;
    // Begins when the first login has ended, however it ended.
    virtual void Initialize(CancellationToken lifetimeToken) = 0;
};

// Works from a start of the app until its restart: gives the attribution service's id to the back end and the links to
// their handlers, and tells the service the token by which it notices that the game was removed.
class AppsFlyerService final : public Object, public IAppsFlyerService {
public:
    AppsFlyerService(Ref<IAttributionClient> client, Ref<ILoginStateProvider> loginStateProvider,
                     Ref<AppsFlyerIdProvider> idProvider, Ref<DeepLinkDispatcher> deepLinks,
                     Optional<IFcmTokenProvider> pushTokens)
        : _client(std::move(client)),
          _loginStateProvider(std::move(loginStateProvider)),
          _idProvider(std::move(idProvider)),
          _deepLinks(std::move(deepLinks)),
          _pushTokens(std::move(pushTokens)) {}

    void Initialize(CancellationToken lifetimeToken) override;
    void Dispose() override;

private:
    Task<> StartAsync(CancellationToken token);
    Task<> SendPushTokenAsync(CancellationToken token);

    Ref<IAttributionClient> _client;
    Ref<ILoginStateProvider> _loginStateProvider;
    Ref<AppsFlyerIdProvider> _idProvider;
    Ref<DeepLinkDispatcher> _deepLinks;
    Optional<IFcmTokenProvider> _pushTokens;
    CancellationSource _lifetime;
    Subscription _linkReceived;
    Subscription _tokenRefreshed;
};

}  // namespace Kavo::Core
