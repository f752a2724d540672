#include "App/StandIns.h"

#include "Kavo/Features/UserProfile/IUserProfileService.h"

namespace App {

namespace {

class NoDevDeepLinks final : public Object, public IDevDeepLinkService {
public:
    Task<> ExecuteBeforeAppStartAsync(CancellationToken) override { return ReadyTask(); }
    void StartListening() override {}
    Task<> OnAppScopeInitializedAsync(CancellationToken) override { return ReadyTask(); }
};

class UnnamedPlayer final : public Object, public UserProfile::IUserProfileService {
public:
    std::string Nickname() const override { return "You"; }
    std::string AvatarId() const override { return "Avatar1"; }
    std::optional<std::string> FacebookUserId() const override { return {}; }
    void ApplyFacebookProfile(const std::string&, const std::string&) override {}
};

}  // namespace

void DevDeepLinkInstaller::Install(ContainerBuilder& builder) {
    builder.Register<NoDevDeepLinks>(Lifetime::Singleton).As<IDevDeepLinkService>();
}

void StandInsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<UnnamedPlayer>(Lifetime::Singleton).As<UserProfile::IUserProfileService>();
}

}  // namespace App
