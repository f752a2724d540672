#pragma once

#include "Kavo/Core/Accounts/IAccountProvider.h"

namespace Kavo::Features::Accounts {

// A sign-in that the platform refused. The code is the platform's, and ends up in analytics.
class SignInError final : public Exception {
public:
    SignInError(std::string code, std::string message) : Exception(std::move(message)), Code(std::move(code)) {}
    const char* TypeName() const noexcept override { return "SignInException"; }

    const std::string Code;
};

// The base of all ways to sign in. Each talks to its platform through an adapter: that alone changes where a platform
// is there. An adapter fails with a SignInError, and a player who backs out is a cancellation.
class AccountProvider : public Object, public IAccountProvider {
public:
    // One that isn't automatic waits for the player's own tap.
    Task<ProviderSignInResult> SignInAsync(SignInTrigger trigger, CancellationToken token) final;

protected:
    // Empty if nobody is signed in with the platform, and it won't ask.
    virtual Task<Ref<UserService::IAuthenticator>> AuthenticateAsync(CancellationToken token) = 0;
};

}  // namespace Kavo::Features::Accounts
