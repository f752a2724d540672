/*
 * Declares Sign in with Apple as a provider that gets its credentials from an exchangeable
 * adapter. The provider itself keeps no state between sign-ins.
 */
#pragma once

#include "Kavo/Features/Accounts/AccountProvider.h"

namespace Kavo::Features::Accounts {

struct AppleSignInCredentials {
    std::string IdentityToken;
    // The server can use this code only once.
    std::string AuthorizationCode;
};

class IAppleSignInAdapter {
public:
    virtual ~IAppleSignInAdapter() = default;
    virtual bool IsPlatformSupported() const = 0;
    virtual Task<AppleSignInCredentials> SignInAsync(CancellationToken token) = 0;
};

// For devices without Sign in with Apple.
class AppleSignInAdapterStub final : public Object, public IAppleSignInAdapter {
public:
    bool IsPlatformSupported() const override { return false; }
    // Fails instead of giving empty credentials, so the result is a failure without a code and not
    // empty_identity_token.
    Task<AppleSignInCredentials> SignInAsync(CancellationToken) override {
        return FailedTask<AppleSignInCredentials>(
            std::make_exception_ptr(NotSupportedError("Sign in with Apple is not supported on this platform")));
    }
};

class AppleSignInAccountProvider final : public AccountProvider {
public:
    // A constant, so that other code can name this type of credential without having a provider.
    static constexpr auto CredentialTypeName = "appleId";

    explicit AppleSignInAccountProvider(Ref<IAppleSignInAdapter> adapter) : _adapter(std::move(adapter)) {}

    std::string CredentialType() const override { return CredentialTypeName; }
    bool IsSupported() const override { return _adapter->IsPlatformSupported(); }
    // With false, SignInAsync gives NotAvailable for an automatic sign-in and the adapter isn't
    // called.
    bool IsAutomatic() const override { return false; }

private:
    Task<Ref<UserService::IAuthenticator>> AuthenticateAsync(CancellationToken token) override;

    const Ref<IAppleSignInAdapter> _adapter;
};

}  // namespace Kavo::Features::Accounts
