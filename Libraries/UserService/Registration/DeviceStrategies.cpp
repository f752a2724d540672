#include "Libraries/UserService/Registration/DeviceStrategies.h"

namespace UserService {

Task<RegistrationResult> DeviceRegistrationStrategy::RegisterAsync(Ref<const IAuthenticator> authenticator,
                                                                   CancellationToken token) {
    const auto context = co_await _contexts->GetAuthenticationContextAsync();
    auto stored = co_await _tokens->GetInstallationToken();
    auto response = co_await _service->RegistrationAsync(context->System, authenticator->ClientType(), *context,
                                                         std::move(stored), token);
    co_await _tokens->StoreInstallationToken(std::move(response.installationToken));
    co_return RegistrationResult{std::move(response.loginToken), response.firstRegistration};
}

Task<> DeviceForceLinkConnectStrategy::ForceLinkConnectAsync(Ref<const IAuthenticator> authenticator,
                                                             CancellationToken token) {
    const auto context = co_await _contexts->GetAuthenticationContextAsync();
    co_await _service->ForceLinkAsync(context->System, authenticator->ClientType(), *context, token);
}

Task<RegistrationResult> InstallationTokenOrDeviceIdRegistrationStrategy::RegisterAsync(
    Ref<const IAuthenticator> authenticator, CancellationToken token) {
    // This comes first: if the device's id can't be read, the login has to fail before the installation token is given
    // up.
    co_await _contexts->GetAuthenticationContextAsync();
    co_return co_await InstallationTokenRegistrationStrategy::RegisterAsync(std::move(authenticator), std::move(token));
}

// Registers without the installation token. If there was one, the service has refused it.
Task<RegistrationResponse> InstallationTokenOrDeviceIdRegistrationStrategy::RegisterAnewAsync(
    Ref<const IAuthenticator> authenticator, CancellationToken token) {
    const auto context = co_await _contexts->GetAuthenticationContextAsync();
    co_return co_await _devices->RegistrationAsync(context->System, authenticator->ClientType(), *context, std::nullopt,
                                                   token);
}

}  // namespace UserService
