#pragma once

#include "Libraries/UserService/API/MobileUserRegistrationServiceApi.h"
#include "Libraries/UserService/Registration/InstallationTokenStrategies.h"

namespace UserService {

// Logs players in by their device. If there is an installation token, it is sent, too, and the service decides which
// player it is.
class DeviceRegistrationStrategy final : public Object, public IRegistrationStrategy {
public:
    DeviceRegistrationStrategy(Ref<MobileUserRegistrationServiceApi> service,
                               Ref<AuthenticationContextProvider> contexts, Ref<IInstallationTokenProvider> tokens)
        : _service(std::move(service)), _contexts(std::move(contexts)), _tokens(std::move(tokens)) {}

    Task<RegistrationResult> RegisterAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) override;

private:
    Ref<MobileUserRegistrationServiceApi> _service;
    Ref<AuthenticationContextProvider> _contexts;
    Ref<IInstallationTokenProvider> _tokens;
};

class DeviceForceLinkConnectStrategy final : public Object, public IForceLinkConnectStrategy {
public:
    DeviceForceLinkConnectStrategy(Ref<MobileUserRegistrationServiceApi> service,
                                   Ref<AuthenticationContextProvider> contexts)
        : _service(std::move(service)), _contexts(std::move(contexts)) {}

    Task<> ForceLinkConnectAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) override;

private:
    Ref<MobileUserRegistrationServiceApi> _service;
    Ref<AuthenticationContextProvider> _contexts;
};

// Logs guests in. A guest without a valid token begins as the player of his device, if it has one.
class InstallationTokenOrDeviceIdRegistrationStrategy final : public InstallationTokenRegistrationStrategy {
public:
    InstallationTokenOrDeviceIdRegistrationStrategy(Ref<InstallationTokenUserRegistrationServiceApi> service,
                                                    Ref<IInstallationTokenProvider> tokens,
                                                    Ref<MobileUserRegistrationServiceApi> devices,
                                                    Ref<AuthenticationContextProvider> contexts)
        : InstallationTokenRegistrationStrategy(std::move(service), std::move(tokens)),
          _devices(std::move(devices)),
          _contexts(std::move(contexts)) {}

    Task<RegistrationResult> RegisterAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) override;

protected:
    Task<RegistrationResponse> RegisterAnewAsync(Ref<const IAuthenticator> authenticator,
                                                 CancellationToken token) override;

private:
    Ref<MobileUserRegistrationServiceApi> _devices;
    Ref<AuthenticationContextProvider> _contexts;
};

}  // namespace UserService
