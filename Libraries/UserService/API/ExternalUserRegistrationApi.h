#pragma once

#include "Libraries/UserService/API/RegistrationApiBase.h"

namespace UserService {

struct ConnectResponse {
    std::optional<std::string> connectResult;
};
BOOST_DESCRIBE_STRUCT(ConnectResponse, (), (connectResult))

// Registers players by the tokens of accounts that they have in another system.
class ExternalUserRegistrationApi final : public RegistrationApiBase {
public:
    ExternalUserRegistrationApi(const std::string& baseUrl, Ref<IHttpService> authorizedHttpService,
                                Ref<IHttpService> unauthorizedHttpService);

    Task<RegistrationResponse> RegisterWithExternalTokenAsync(std::optional<std::string> externalToken,
                                                              CancellationToken token);
    // The Connect… functions are called for the current player.
    Task<ConnectResponse> ConnectWithExternalTokenAsync(std::string externalToken, CancellationToken token);
    Task<> ConnectWithExternalIdAsync(std::string externalId, CancellationToken token);
};

}  // namespace UserService
