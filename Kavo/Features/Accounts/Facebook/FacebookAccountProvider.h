#pragma once

#include "Kavo/Features/Accounts/AccountProvider.h"

namespace Kavo::Features::Accounts {

struct FacebookSdkToken {
    std::string Value;
    std::string UserId;
    // The player's first name; may be empty.
    std::string Name;
};

struct FacebookSdkProfile {
    std::string UserId;
    std::string PictureUrl;
};

class IFacebookSdkGateway {
public:
    virtual ~IFacebookSdkGateway() = default;
    virtual bool IsInitialized() const = 0;
    // Has to be called before anything else. Later calls do nothing, and a failure shows only in the login.
    virtual Task<> InitializeAsync(CancellationToken token) = 0;
    // The token of a session that exists already, without the player's name; empty if there is none.
    virtual std::optional<FacebookSdkToken> SilentToken() const = 0;
    virtual Task<std::string> GetProfileNameAsync(CancellationToken token) = 0;
    // Lets the player log in.
    virtual Task<FacebookSdkToken> LoginAsync(CancellationToken token) = 0;
    // The token of the player who is logged in with Facebook; empty if nobody is, or if he lets the game see only his
    // own profile.
    virtual std::string AccessToken() const = 0;
    // The profile of a player who lets the game see nothing else.
    virtual std::optional<FacebookSdkProfile> LimitedProfile() const = 0;
};

class FacebookAccountProvider final : public AccountProvider {
public:
    static constexpr auto CredentialTypeName = "facebookId";

    explicit FacebookAccountProvider(Ref<IFacebookSdkGateway> gateway) : _gateway(std::move(gateway)) {}

    std::string CredentialType() const override { return CredentialTypeName; }
    bool IsSupported() const override { return true; }
    bool IsAutomatic() const override { return false; }

    // The player's name and id at Facebook, from his latest sign-in; empty if there was none since the app started.
    const std::string& ProfileName() const { return _profileName; }
    const std::string& FacebookUserId() const { return _userId; }

private:
    Task<Ref<UserService::IAuthenticator>> AuthenticateAsync(CancellationToken token) override;

    const Ref<IFacebookSdkGateway> _gateway;
    std::string _profileName;
    std::string _userId;
};

}  // namespace Kavo::Features::Accounts
