#include "Kavo/Features/Accounts/AccountProvider.h"

#include "Libraries/UserService/IAuthenticator.h"

namespace Kavo::Features::Accounts {

Task<ProviderSignInResult> AccountProvider::SignInAsync(SignInTrigger trigger, CancellationToken token) {
    if (trigger == SignInTrigger::Automatic && !IsAutomatic()) {
        co_return ProviderSignInResult::NotAvailable();
    }
    auto signIn = co_await Settled(AuthenticateAsync(std::move(token)));
    // Platforms answer on threads of their own.
    co_await MainThread();
    if (signIn.IsCancelled()) {
        co_return ProviderSignInResult::Canceled();
    }
    if (signIn.IsFailed()) {
        const auto* refusal = As<SignInError>(signIn.Error());
        co_return ProviderSignInResult::Failed(signIn.Error(), refusal ? std::optional(refusal->Code) : std::nullopt);
    }
    co_return signIn.Value() ? ProviderSignInResult::Success(signIn.Value()) : ProviderSignInResult::NotAvailable();
}

}  // namespace Kavo::Features::Accounts
