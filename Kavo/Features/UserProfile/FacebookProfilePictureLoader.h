#pragma once

#include "Base/Http.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Kavo/Features/Accounts/Facebook/FacebookAccountProvider.h"
#include "Kavo/Features/Accounts/Facebook/FacebookAuthConfig.h"
#include "Kavo/Features/UserProfile/FacebookAvatarCache.h"
#include "Kavo/Features/UserProfile/IFacebookProfilePictureLoader.h"

namespace Kavo::Features::UserProfile {

// Downloads pictures, with the player's Facebook login if there is one, and keeps those that may be kept. The addresses
// contain his token, so no message may show them.
class FacebookProfilePictureLoader final : public Object, public IFacebookProfilePictureLoader {
public:
    static constexpr int OtherPictureMaxAgeDays = 14;

    FacebookProfilePictureLoader(Ref<Accounts::FacebookAuthConfig> config, Ref<Accounts::IFacebookSdkGateway> sdk,
                                 Ref<IClock> clock, Ref<IDelays> delays)
        : _config(std::move(config)), _sdk(std::move(sdk)), _clock(std::move(clock)), _delays(std::move(delays)) {}

    Task<Ref<const Picture>> LoadAsync(std::string userId, FacebookAvatarMask mask, CancellationToken token) override;
    Task<> UpdateAsync(std::string userId, CancellationToken token) override;
    void Dispose() override;

private:
    struct Source {
        std::string Url;
        // A picture that came without the player's own login is shown, but not stored.
        bool IsStorable;
    };
    Source SourceOf(const std::string& userId) const;
    Task<Pixels> DownloadAsync(std::string userId, std::string url, CancellationToken token);

    const Ref<Accounts::FacebookAuthConfig> _config;
    const Ref<Accounts::IFacebookSdkGateway> _sdk;
    const Ref<IClock> _clock;
    const Ref<IDelays> _delays;
    const FacebookAvatarCache _cache{AppStorage::AssetsDirectory() / "FacebookAvatars"};
    // The game's own HTTP client would tell Facebook who the player is here. This client has a thread of its own, so it
    // is only made when it is needed.
    Ref<HttpTransport> _transport;
};

}  // namespace Kavo::Features::UserProfile
