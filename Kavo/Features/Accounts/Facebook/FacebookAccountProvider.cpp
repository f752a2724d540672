/*
 * Signs in with Facebook, preferring a session that exists already to a login by the player, and
 * remembers his name and id.
 */
#include "Kavo/Features/Accounts/Facebook/FacebookAccountProvider.h"

#include "Kavo/Core/UserService/ClientInfoProvider.h"
#include "Libraries/UserService/Authenticators.h"

namespace Kavo::Features::Accounts {

Task<Ref<UserService::IAuthenticator>> FacebookAccountProvider::AuthenticateAsync(CancellationToken token) {
    co_await _gateway->InitializeAsync(token);
    co_await MainThread();
    auto session = _gateway->SilentToken();
    if (session) {
        session->Name = co_await _gateway->GetProfileNameAsync(token);
    } else {
        session = co_await _gateway->LoginAsync(token);
    }
    co_await MainThread();
    // Checked before the fields are written, so a cancelled sign-in leaves the name and id of the
    // previous one.
    token.ThrowIfCancelled();
    _userId = session->UserId;
    _profileName = session->Name;
    co_return Make<UserService::FacebookAccessToken>(ClientTypeName, session->Value);
}

}  // namespace Kavo::Features::Accounts
