#include "Libraries/UserService/Registration/InstallationTokenStrategies.h"

#include "Libraries/UserService/DataObfuscationPolicy.h"

namespace UserService {

Task<RegistrationResult> InstallationTokenRegistrationStrategy::RegisterAsync(Ref<const IAuthenticator> authenticator,
                                                                              CancellationToken token) {
    auto response = co_await GetResponseAsync(std::move(authenticator), token);
    co_await _tokens->StoreInstallationToken(std::move(response.installationToken));
    co_return RegistrationResult{std::move(response.loginToken), response.firstRegistration};
}

Task<RegistrationResponse> InstallationTokenRegistrationStrategy::GetResponseAsync(
    Ref<const IAuthenticator> authenticator, CancellationToken token) {
    const auto stored = co_await _tokens->GetInstallationToken();
    if (stored) {
        auto refreshed = co_await Settled(_service->RefreshInstallationTokenAsync(*stored, token));
        if (!As<UserDoesNotExistException>(refreshed.Error())) {
            co_return refreshed.Value();
        }
        Publish(TraceEvent("installation_token_silent_re_registration_event",
                           {{"authenticator_type", std::string(authenticator->TypeName())},
                            {"installation_token", DataObfuscationPolicy::ObfuscateSecretString(*stored)}},
                           refreshed.Error()));
        co_await _tokens->RemoveInstallationToken();
    }
    co_return co_await RegisterAnewAsync(std::move(authenticator), std::move(token));
}

Task<RegistrationResponse> InstallationTokenRegistrationStrategy::RegisterAnewAsync(Ref<const IAuthenticator>,
                                                                                    CancellationToken token) {
    return _service->RegisterAsync(std::move(token));
}

Task<> InstallationTokenForceLinkConnectStrategy::ForceLinkConnectAsync(Ref<const IAuthenticator>,
                                                                        CancellationToken token) {
    const auto stored = co_await _tokens->GetInstallationToken();
    if (!stored) {
        throw InvalidOperationError("Unable to force link accounts. Installation token is null");
    }
    co_await _service->ForceLinkConnectAsync(*stored, token);
}

}  // namespace UserService
