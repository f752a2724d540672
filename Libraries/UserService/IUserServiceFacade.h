#pragma once

#include "Libraries/UserService/IAuthenticator.h"

namespace UserService {

// Who is logged in.
struct UserResponse {
    std::string userId;
    std::string sessionId;
    std::string credentialType;
    std::string credentialValue;
    std::vector<std::string> activeCredentialTypes;
};
BOOST_DESCRIBE_STRUCT(UserResponse, (), (userId, sessionId, credentialType, credentialValue, activeCredentialTypes))

// The front door: logs in, keeps and ends the session. One login at a time; main thread only.
class IUserServiceFacade {
public:
    virtual ~IUserServiceFacade() = default;

    // Goes on with the session of this credential if there is one, else registers it. True for a new player.
    virtual Task<bool> LoginAsync(Ref<const IAuthenticator> authenticator, CancellationToken token = {}) = 0;
    // Forgets the session; the server isn't told.
    virtual Task<> LogoutAsync(CancellationToken token = {}) = 0;

    // These two need a session: an InvalidOperationError without.
    virtual Task<UserResponse> GetUserInfoAsync(CancellationToken token = {}) = 0;
    // Gives the credential to the current player, whoever had it before. An AccountConnectUnavailableException if the
    // server refuses.
    virtual Task<> ForceLinkConnectAsync(Ref<const IAuthenticator> authenticator, CancellationToken token = {}) = 0;
};

}  // namespace UserService
