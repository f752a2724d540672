/*
 * Registers a credential, exchanges the resulting login token for a session and makes that the
 * current one. Only then does it start the recovery of a fallback token, if the credential's kind
 * has a strategy for it. The recovery runs in the background, so its failure is logged and doesn't
 * change the login's result.
 */
#include "Libraries/UserService/Login/LoginOverRegistrationStrategy.h"

#include "Libraries/Annalo/Annalo.h"

namespace UserService {

static const Annalo::ClassLogger Log("LoginOverRegistrationStrategy");

Task<bool> LoginOverRegistrationStrategy::LoginAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) {
    // The registration's token is valid only for a short time and may run out on a slow connection. Then both the
    // registration and the login are repeated.
    constexpr int attempts = 3;
    for (int attempt = 1;; attempt++) {
        auto login = co_await Settled(RegisterAndLoginAsync(authenticator, token));
        // Only an expired login token leads to another attempt. Any other error, or a third
        // expiry, is thrown by Value() below.
        if (attempt == attempts || !As<LoginTokenExpiredException>(login.Error())) {
            co_return login.Value();
        }
    }
}

Task<bool> LoginOverRegistrationStrategy::RegisterAndLoginAsync(Ref<const IAuthenticator> authenticator,
                                                                CancellationToken token) {
    const auto registration = co_await _registrations->RegisterAsync(authenticator, token);
    auto response = co_await _requester->LoginAsync(registration.LoginToken, authenticator->ClientType(),
                                                    registration.IsFirstRegistration, token);
    co_await _contexts->CreateContextAsync(authenticator, std::move(response), token);
    if (const auto recovery = _recoveries.find(authenticator->TypeName()); recovery != _recoveries.end()) {
        // Uses this object's own cancellation, not the caller's, because the recovery outlives the
        // call and has to stop on Dispose().
        Forget(recovery->second->RecoverAsync(authenticator, _ending.Token()), this,
               &LoginOverRegistrationStrategy::OnRecoveryFailed);
    }
    co_return registration.IsFirstRegistration;
}

void LoginOverRegistrationStrategy::OnRecoveryFailed(std::exception_ptr error) {
    Log->Warn("The fallback token can't be recovered", error);
}

}  // namespace UserService
