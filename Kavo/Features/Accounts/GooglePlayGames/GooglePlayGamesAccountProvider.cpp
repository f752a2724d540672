/*
 * Signs in with Play Games without asking the player. The authenticator gets a source of codes
 * instead of a code, so the platform is asked for one only when the server needs it.
 */
#include "Kavo/Features/Accounts/GooglePlayGames/GooglePlayGamesAccountProvider.h"

#include "Kavo/Core/UserService/ClientInfoProvider.h"
#include "Libraries/UserService/Authenticators.h"

namespace Kavo::Features::Accounts {

namespace {

// Analytics knows this error by its TypeName().
class EmptyAuthCodeError final : public Exception {
public:
    EmptyAuthCodeError() : Exception("Google Play Games returned an empty server auth code") {}
    const char* TypeName() const noexcept override { return "GooglePlayGamesEmptyAuthCodeException"; }
};

// Keeps the adapter and no code, because each code works only once.
class AuthCodes final : public Object, public UserService::IAuthCodeProvider {
public:
    explicit AuthCodes(Ref<IGooglePlayGamesAdapter> adapter) : _adapter(std::move(adapter)) {}

    Task<std::string> GetAuthCodeAsync(CancellationToken token) override {
        // The first code that the platform gives may be empty, so a second one is asked for.
        for (int attempt = 0; attempt < 2; attempt++) {
            // An empty text followed by "a" gives "a"; two empty ones end the loop and throw.
            auto code = co_await _adapter->RequestServerSideAccessAsync(token);
            if (!code.empty()) {
                co_return code;
            }
        }
        throw EmptyAuthCodeError();
    }

private:
    const Ref<IGooglePlayGamesAdapter> _adapter;
};

}  // namespace

Task<Ref<UserService::IAuthenticator>> GooglePlayGamesAccountProvider::AuthenticateAsync(CancellationToken token) {
    if (!co_await _adapter->AuthenticateAsync(std::move(token))) {
        co_return nullptr;
    }
    // No code has been requested yet, so an empty one shows up in GetAuthCodeAsync and not as a
    // failed sign-in.
    co_return Make<UserService::GooglePlayGamesAuthenticator>(ClientTypeName, Make<AuthCodes>(_adapter));
}

}  // namespace Kavo::Features::Accounts
