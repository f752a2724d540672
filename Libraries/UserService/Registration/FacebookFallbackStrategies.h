#pragma once

#include "Libraries/UserService/API/InstallationTokenUserRegistrationServiceApi.h"
#include "Libraries/UserService/FacebookFallbackContextProvider.h"
#include "Libraries/UserService/InstallationTokenProvider.h"
#include "Libraries/UserService/Login/LoginOverRegistrationStrategy.h"

namespace UserService {

// Lets a Facebook player go on as a guest with the same account while Facebook can't be asked. The app says so in the
// authenticator, and the guest logs in with the fallback token of an earlier login.
class FacebookFallbackTokenRegistrationStrategy final : public Object, public IRegistrationStrategy {
public:
    // `guests` registers with the fallback token.
    FacebookFallbackTokenRegistrationStrategy(Ref<IRegistrationStrategy> facebook, Ref<IRegistrationStrategy> guests,
                                              Ref<FacebookFallbackTokenProvider> tokens,
                                              Ref<FacebookFallbackContextProvider> contexts)
        : _facebook(std::move(facebook)),
          _guests(std::move(guests)),
          _tokens(std::move(tokens)),
          _contexts(std::move(contexts)) {}

    Task<RegistrationResult> RegisterAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) override;

private:
    Ref<IRegistrationStrategy> _facebook;
    Ref<IRegistrationStrategy> _guests;
    Ref<FacebookFallbackTokenProvider> _tokens;
    Ref<FacebookFallbackContextProvider> _contexts;
};

// Fetches the fallback token after a login. If that fails, the next login tries again.
class FacebookFallbackTokenRecoveryStrategy final : public Object, public IFallbackTokenRecoveryStrategy {
public:
    FacebookFallbackTokenRecoveryStrategy(Ref<InstallationTokenUserRegistrationServiceApi> service,
                                          Ref<FacebookFallbackTokenProvider> tokens)
        : _service(std::move(service)), _tokens(std::move(tokens)) {}

    Task<> RecoverAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) override;

private:
    Ref<InstallationTokenUserRegistrationServiceApi> _service;
    Ref<FacebookFallbackTokenProvider> _tokens;
};

}  // namespace UserService
