/*
 * Turns the id token that the adapter gives into an authenticator for the user service.
 */
#include "Kavo/Features/Accounts/GoogleSignIn/GoogleSignInAccountProvider.h"

#include "Kavo/Core/UserService/ClientInfoProvider.h"
#include "Libraries/UserService/Authenticators.h"

namespace Kavo::Features::Accounts {

Task<Ref<UserService::IAuthenticator>> GoogleSignInAccountProvider::AuthenticateAsync(CancellationToken token) {
    auto idToken = co_await _adapter->SignInAsync(std::move(token));
    // An empty token ends in a SignInError, so no authenticator is made from one.
    if (idToken.empty()) {
        throw SignInError("empty_id_token", "Google returned an empty ID token");
    }
    co_return Make<UserService::GoogleIdToken>(ClientTypeName, std::move(idToken));
}

}  // namespace Kavo::Features::Accounts
