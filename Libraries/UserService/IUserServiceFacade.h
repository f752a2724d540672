#pragma once

#include "Libraries/UserService/IAuthenticator.h"

namespace UserService {

// The player who is logged in.
struct UserResponse {
    std::string userId;
    std::string sessionId;
    std::string credentialType;
    std::string credentialValue;
    std::vector<std::string> activeCredentialTypes;
};
BOOST_DESCRIBE_STRUCT(UserResponse, (), (userId, sessionId, credentialType, credentialValue, activeCredentialTypes))

// The library's main interface: logs in, keeps the session and ends it. Main thread only, for one login at a time.
class IUserServiceFacade {
public:
    virtual ~IUserServiceFacade() = default;

    // Continues the session of this credential if there is one, else registers the credential. True for a new player.
    virtual Task<bool> LoginAsync(Ref<const IAuthenticator> authenticator, CancellationToken token = {}) = 0;
    // Forgets the session on this device. The server isn't told.
    virtual Task<> LogoutAsync(CancellationToken token = {}) = 0;

    // GetUserInfoAsync() and ForceLinkConnectAsync() throw an InvalidOperationError without a session.
    virtual Task<UserResponse> GetUserInfoAsync(CancellationToken token = {}) = 0;
    // Gives the credential to the current player, even if another player has it. Throws an
    // AccountConnectUnavailableException if the server refuses.
    virtual Task<> ForceLinkConnectAsync(Ref<const IAuthenticator> authenticator, CancellationToken token = {}) = 0;
};

}  // namespace UserService
