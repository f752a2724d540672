#pragma once

#include "Libraries/UserService/API/RegistrationApiBase.h"
#include "Libraries/UserService/AuthenticationContext.h"

namespace UserService {

// Registers players by their device instead of a credential.
class MobileUserRegistrationServiceApi final : public RegistrationApiBase {
public:
    MobileUserRegistrationServiceApi(const std::string& baseUrl, Ref<IHttpService> authorizedHttpService,
                                     Ref<IHttpService> unauthorizedHttpService);

    Task<RegistrationResponse> RegistrationAsync(DeviceSystem system, std::string clientType, DeviceIdentifiers device,
                                                 std::optional<std::string> installationToken, CancellationToken token);
    // Makes the device lead to the current player from now on.
    Task<> ForceLinkAsync(DeviceSystem system, std::string clientType, DeviceIdentifiers device,
                          CancellationToken token);
    Task<> DeleteCredentialAsync(DeviceSystem system, std::string clientType, DeviceIdentifiers device,
                                 CancellationToken token);
};

}  // namespace UserService
