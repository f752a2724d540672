#pragma once

#include "Kavo/Core/Accounts/IAccountProvider.h"

namespace Kavo::Features::Accounts {

// A sign-in that was refused, or that brought nothing usable. The code ends up in analytics.
class SignInError final : public Exception {
public:
    SignInError(std::string code, std::string message) : Exception(std::move(message)), Code(std::move(code)) {}
    const char* TypeName() const noexcept override { return "SignInException"; }

    const std::string Code;
};

// The base of all ways to sign in. Each talks to its platform through an adapter, so that only the adapter has to be
// replaced where the platform exists. An adapter fails with a SignInError if the platform refuses, and ends as
// cancelled if the player backs out.
class AccountProvider : public Object, public IAccountProvider {
public:
    // A provider that isn't automatic signs in only when the player asks for it; otherwise it gives NotAvailable.
    Task<ProviderSignInResult> SignInAsync(SignInTrigger trigger, CancellationToken token) final;

protected:
    // Null if nobody is signed in with the platform, and the platform doesn't ask the player.
    virtual Task<Ref<UserService::IAuthenticator>> AuthenticateAsync(CancellationToken token) = 0;
};

}  // namespace Kavo::Features::Accounts
