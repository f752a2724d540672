#pragma once

#include "Kavo/Core/Accounts/IAccountProvider.h"

namespace Kavo::Core {

// A way to sign in that ends with the result that the test sets.
struct TestAccountProvider final : Object, IAccountProvider {
    TestAccountProvider(std::string credentialType, ProviderSignInResult result)
        : Type(std::move(credentialType)), Result(std::move(result)) {}

    std::string CredentialType() const override { return Type; }
    bool IsSupported() const override { return Supported; }
    bool IsAutomatic() const override { return Automatic; }
    Task<ProviderSignInResult> SignInAsync(SignInTrigger trigger, CancellationToken) override {
        Asked.push_back(trigger);
        return ReadyTask(Result);
    }

    std::string Type;
    ProviderSignInResult Result;
    bool Supported = true;
    bool Automatic = false;
    std::vector<SignInTrigger> Asked;
};

}  // namespace Kavo::Core
