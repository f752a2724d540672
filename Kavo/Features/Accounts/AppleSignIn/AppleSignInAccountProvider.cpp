/*
 * Trades Apple's credentials for an authenticator, which carries the identity token and hands out
 * the authorization code when asked. Both have to be there, or the sign-in fails with a code that
 * tells which one was missing.
 */
#include "Kavo/Features/Accounts/AppleSignIn/AppleSignInAccountProvider.h"

#include "Kavo/Core/UserService/ClientInfoProvider.h"
#include "Libraries/UserService/Authenticators.h"

namespace Kavo::Features::Accounts {

namespace {

// Holds the one code that came with the sign-in, so each call gives the same text and never asks
// Apple again.
class AuthorizationCode final : public Object, public UserService::IAppleAuthCodeProvider {
public:
    explicit AuthorizationCode(std::string code) : _code(std::move(code)) {}
    Task<std::string> GetAuthCodeAsync(CancellationToken) override { return ReadyTask(_code); }
    bool ApplyConnect() const override { return true; }

private:
    const std::string _code;
};

}  // namespace

Task<Ref<UserService::IAuthenticator>> AppleSignInAccountProvider::AuthenticateAsync(CancellationToken token) {
    auto credentials = co_await _adapter->SignInAsync(std::move(token));
    // Checked first, so if both texts are empty, the error is empty_identity_token.
    if (credentials.IdentityToken.empty()) {
        throw SignInError("empty_identity_token", "Apple returned an empty identity token");
    }
    if (credentials.AuthorizationCode.empty()) {
        throw SignInError("empty_authorization_code", "Apple returned an empty authorization code");
    }
    co_return Make<UserService::AppleIdToken>(ClientTypeName, std::move(credentials.IdentityToken),
                                              Make<AuthorizationCode>(std::move(credentials.AuthorizationCode)));
}

}  // namespace Kavo::Features::Accounts
