#pragma once

#include "Libraries/UserService/API/UserServiceApiBase.h"
#include "Libraries/UserService/AuthorizationContextProvider.h"
#include "Libraries/UserService/IUserServiceFacade.h"

namespace UserService {

// What a request for a session needs besides a token. No text may be empty.
struct ClientInformation {
    std::string clientType;
    std::string clientVersion;
    std::string clientLanguage;
    std::string timeZone;
    std::string platformType;
    std::string containerType;
    std::string marketType;
};
BOOST_DESCRIBE_STRUCT(ClientInformation, (),
                      (clientType, clientVersion, clientLanguage, timeZone, platformType, containerType, marketType))

// Begins sessions, with the token of a registration or with the refresh token of the last session.
class LoginServiceApi final : public UserServiceApiBase {
public:
    LoginServiceApi(const std::string& baseUrl, Ref<IHttpService> httpService, Ref<IClock> clock);

    Task<LoginResponse> LoginAsync(std::string loginToken, ClientInformation client, CancellationToken token);
    Task<LoginResponse> RefreshAsync(std::string refreshToken, ClientInformation client, CancellationToken token);

private:
    Task<LoginResponse> BeginSessionAsync(std::string methodName, HttpRequest request, ClientInformation client,
                                          CancellationToken token);

    Ref<IClock> _clock;
};

// Reads the profile of the player who is logged in.
class UserInfoServiceApi final : public UserServiceApiBase {
public:
    UserInfoServiceApi(const std::string& baseUrl, Ref<IHttpService> authorizedHttpService);

    Task<UserResponse> GetUserInfoAsync(CancellationToken token);
};

}  // namespace UserService
