/*
 * Offers two strategies that act with the installation token of the device: one registers a user,
 * the other forces the link of a connection. Both are given the service to call and the provider
 * of the tokens when they are made, and share these objects with whoever else holds them. All
 * their work is asynchronous and takes a cancellation token.
 */
#pragma once

#include "Libraries/UserService/API/InstallationTokenUserRegistrationServiceApi.h"
#include "Libraries/UserService/IInstallationTokenProvider.h"

namespace UserService {

// Logs guests in with the installation token of this device. Without a token, or with one that the service has
// forgotten, they begin anew.
class InstallationTokenRegistrationStrategy : public Object, public IRegistrationStrategy {
public:
    InstallationTokenRegistrationStrategy(Ref<InstallationTokenUserRegistrationServiceApi> service,
                                          Ref<IInstallationTokenProvider> tokens)
        : _service(std::move(service)), _tokens(std::move(tokens)) {}

    Task<RegistrationResult> RegisterAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) override;

protected:
    // A derived strategy can override this to change how a user begins anew. The private
    // GetResponseAsync can't be overridden.
    virtual Task<RegistrationResponse> RegisterAnewAsync(Ref<const IAuthenticator> authenticator,
                                                         CancellationToken token);

private:
    // Yields the response of the service, which RegisterAsync still has to turn into its own
    // RegistrationResult.
    Task<RegistrationResponse> GetResponseAsync(Ref<const IAuthenticator> authenticator, CancellationToken token);

    Ref<InstallationTokenUserRegistrationServiceApi> _service;
    Ref<IInstallationTokenProvider> _tokens;
};

class InstallationTokenForceLinkConnectStrategy final : public Object, public IForceLinkConnectStrategy {
public:
    InstallationTokenForceLinkConnectStrategy(Ref<InstallationTokenUserRegistrationServiceApi> service,
                                              Ref<IInstallationTokenProvider> tokens)
        : _service(std::move(service)), _tokens(std::move(tokens)) {}

    Task<> ForceLinkConnectAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) override;

private:
    Ref<InstallationTokenUserRegistrationServiceApi> _service;
    Ref<IInstallationTokenProvider> _tokens;
};

}  // namespace UserService
