#pragma once

#include "Engine/Host/Device.h"

#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/Login/IUserDataProvider.h"
#include "Kavo/Features/Cards/ICardsSender.h"
#include "Kavo/Features/Settings/ISupportService.h"
#include "Kavo/Features/UserProfile/IUserProfileService.h"

namespace Kavo::Features::Settings {

struct SupportConfig {
    // The address of the support page, without a query.
    std::string BaseUrl;
    // Whether the support card includes the features' configurations and states.
    bool ShouldSendDump = false;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&SupportConfig::BaseUrl, Json::MayBeMissing),
                                                 Json::Member(&SupportConfig::ShouldSendDump, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(SupportConfig, (), (BaseUrl, ShouldSendDump))

class SupportFeatureConfiguration final : public FeatureConfiguration<SupportConfig> {
public:
    std::string Key() const override { return "support"; }
};

// Sends the latest logs as a support card, then opens the page of the support with that card's number.
class SupportService final : public Object, public ISupportService {
public:
    SupportService(Ref<SupportFeatureConfiguration> configuration, Lazy<Cards::ICardsSender> cards,
                   Ref<IUserDataProvider> user, Ref<UserProfile::IUserProfileService> profile)
        : _configuration(std::move(configuration)),
          _cards(std::move(cards)),
          _user(std::move(user)),
          _profile(std::move(profile)) {}
    Task<> OpenAsync(SupportContactArea contactArea, CancellationToken token) override;

private:
    SupportConfig Config() const;
    std::string PageUrl(SupportContactArea contactArea, const std::string& logId) const;

    const Ref<SupportFeatureConfiguration> _configuration;
    const Lazy<Cards::ICardsSender> _cards;
    const Ref<IUserDataProvider> _user;
    const Ref<UserProfile::IUserProfileService> _profile;
};

// The support page's names for a device's platform and for its type.
std::pair<std::string, std::string> SupportNamesOf(DevicePlatform platform, std::string_view deviceModel);

}  // namespace Kavo::Features::Settings
