#pragma once

#include "Libraries/UserService/API/RegistrationApiBase.h"

namespace UserService {

// Registers guests, and logs them in again by their installation token.
class InstallationTokenUserRegistrationServiceApi final : public RegistrationApiBase {
public:
    InstallationTokenUserRegistrationServiceApi(const std::string& baseUrl, Ref<IHttpService> authorizedHttpService,
                                                Ref<IHttpService> unauthorizedHttpService);

    // Registers a new guest.
    Task<RegistrationResponse> RegisterAsync(CancellationToken token);
    // Throws a UserDoesNotExistException if the service doesn't know the token.
    Task<RegistrationResponse> RefreshInstallationTokenAsync(std::string installationToken, CancellationToken token);
    // Makes the installation lead to the current player from now on.
    Task<> ForceLinkConnectAsync(std::string installationToken, CancellationToken token);
    // Asks for an installation token for the current player.
    Task<RecoverResponse> RecoverInstallationTokenAsync(CancellationToken token);

private:
    Task<RecoverResponse> RecoverAsync(CancellationToken token);
};

}  // namespace UserService
