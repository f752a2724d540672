#pragma once

#include "Kavo/Features/Accounts/AccountProvider.h"

namespace Kavo::Features::Accounts {

struct FacebookSdkToken {
    std::string Value;
    std::string UserId;
    // The first one; may be empty.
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
    // Before anything else. Only the first call does something, and a failure shows in the login.
    virtual Task<> InitializeAsync(CancellationToken token) = 0;
    // Of a session that is there already; it knows no name.
    virtual std::optional<FacebookSdkToken> SilentToken() const = 0;
    virtual Task<std::string> GetProfileNameAsync(CancellationToken token) = 0;
    // Lets the player log in.
    virtual Task<FacebookSdkToken> LoginAsync(CancellationToken token) = 0;
    // Of the player who is logged in there; empty without one, or if he allows the game only his own profile.
    virtual std::string AccessToken() const = 0;
    // That profile.
    virtual std::optional<FacebookSdkProfile> LimitedProfile() const = 0;
};

class FacebookAccountProvider final : public AccountProvider {
public:
    static constexpr auto CredentialTypeName = "facebookId";

    explicit FacebookAccountProvider(Ref<IFacebookSdkGateway> gateway) : _gateway(std::move(gateway)) {}

    std::string CredentialType() const override { return CredentialTypeName; }
    bool IsSupported() const override { return true; }
    bool IsAutomatic() const override { return false; }

    // Of the latest sign-in in this turn of the app; empty before.
    const std::string& ProfileName() const { return _profileName; }
    const std::string& FacebookUserId() const { return _userId; }

private:
    Task<Ref<UserService::IAuthenticator>> AuthenticateAsync(CancellationToken token) override;

    const Ref<IFacebookSdkGateway> _gateway;
    std::string _profileName;
    std::string _userId;
};

}  // namespace Kavo::Features::Accounts
