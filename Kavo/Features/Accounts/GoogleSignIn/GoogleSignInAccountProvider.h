/*
 * Offers Google as a way to sign in. The provider leaves the platform check and the choice of
 * account to an adapter, and adds the credential type and the authenticator itself.
 */
#pragma once

#include "Kavo/Features/Accounts/AccountProvider.h"

namespace Kavo::Features::Accounts {

class IGoogleSignInAdapter {
public:
    virtual ~IGoogleSignInAdapter() = default;
    virtual bool IsPlatformSupported() const = 0;
    // Lets the player choose an account, and gives its id token.
    virtual Task<std::string> SignInAsync(CancellationToken token) = 0;
};

class GoogleSignInAccountProvider final : public AccountProvider {
public:
    static constexpr auto CredentialTypeName = "googleId";

    explicit GoogleSignInAccountProvider(Ref<IGoogleSignInAdapter> adapter) : _adapter(std::move(adapter)) {}

    std::string CredentialType() const override { return CredentialTypeName; }
    bool IsSupported() const override { return _adapter->IsPlatformSupported(); }
    // Because this is false, AccountRestoreFlowController never puts this credential type among
    // the skipped ones.
    bool IsAutomatic() const override { return false; }

private:
    Task<Ref<UserService::IAuthenticator>> AuthenticateAsync(CancellationToken token) override;

    const Ref<IGoogleSignInAdapter> _adapter;
};

}  // namespace Kavo::Features::Accounts
