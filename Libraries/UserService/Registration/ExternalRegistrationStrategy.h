#pragma once

#include "Libraries/UserService/API/ExternalUserRegistrationApi.h"
#include "Libraries/UserService/IInstallationTokenProvider.h"

namespace UserService {

// Registers a player with an external token. After that he comes back as the guest of this installation.
class ExternalRegistrationStrategy final : public Object, public IRegistrationStrategy {
public:
    ExternalRegistrationStrategy(Ref<ExternalUserRegistrationApi> service, Ref<IInstallationTokenProvider> tokens)
        : _service(std::move(service)), _tokens(std::move(tokens)) {}

    Task<RegistrationResult> RegisterAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) override {
        auto response = co_await _service->RegisterWithExternalTokenAsync(authenticator->Token(), std::move(token));
        co_await _tokens->StoreInstallationToken(std::move(response.installationToken));
        co_return RegistrationResult{std::move(response.loginToken), response.firstRegistration};
    }

private:
    Ref<ExternalUserRegistrationApi> _service;
    Ref<IInstallationTokenProvider> _tokens;
};

}  // namespace UserService
