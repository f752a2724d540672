#pragma once

#include "Libraries/UserService/API/RegistrationApiBase.h"

namespace UserService {

// Registers guests, and knows them again by their installation token.
class InstallationTokenUserRegistrationServiceApi final : public RegistrationApiBase {
public:
    InstallationTokenUserRegistrationServiceApi(const std::string& baseUrl, Ref<IHttpService> authorizedHttpService,
                                                Ref<IHttpService> unauthorizedHttpService);

    // A new guest.
    Task<RegistrationResponse> RegisterAsync(CancellationToken token);
    // A UserDoesNotExistException for a token that the service has forgotten.
    Task<RegistrationResponse> RefreshInstallationTokenAsync(std::string installationToken, CancellationToken token);
    // From now on the installation leads to the current player.
    Task<> ForceLinkConnectAsync(std::string installationToken, CancellationToken token);
    // An installation token for the current player.
    Task<RecoverResponse> RecoverInstallationTokenAsync(CancellationToken token);

private:
    Task<RecoverResponse> RecoverAsync(CancellationToken token);
};

}  // namespace UserService
