/*
 * Tells the user service library what kind of client is calling: fixed answers for the container,
 * the platform and the market, and live ones for the rest. The deep link and the AppsFlyer id are
 * passed on from the two providers given at construction. Nothing is cached here, so each call
 * asks them anew.
 */
#pragma once

#include "Kavo/Core/Attribution/AppsFlyerIdProvider.h"
#include "Kavo/Core/Attribution/DeepLinkDispatcher.h"
#include "Libraries/UserService/IClientInfo.h"

namespace Kavo::Core {

// The client type as which this build logs in.
inline constexpr auto ClientTypeName = "static-android";

class ClientInfoProvider final : public Object, public UserService::IClientInfo {
public:
    ClientInfoProvider(Ref<IAppsFlyerIdProvider> attribution, Ref<IDeepLinkProvider> links)
        : _attribution(std::move(attribution)), _links(std::move(links)) {}

    std::string ClientVersion() const override;
    UserService::DeepLink Link() const override { return {_links->CurrentDeepLink(), "DeepLink"}; }
    std::string ClientLanguage() const override;
    std::string ContainerType() const override { return "app"; }
    std::string PlatformType() const override { return "android"; }
    std::string MarketType() const override { return "googleplay"; }
    Task<std::string> GetAppsflyerIdAsync() override { return _attribution->GetAppsflyerId(); }

private:
    Ref<IAppsFlyerIdProvider> _attribution;
    Ref<IDeepLinkProvider> _links;
};

}  // namespace Kavo::Core
