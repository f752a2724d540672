#pragma once

#include "Libraries/UserService/IAuthenticator.h"

namespace UserService {

struct Token {
    std::string Value;
    UtcTime ExpirationTimeUtc = LargestTime;

    bool IsValidAt(UtcTime time) const { return ExpirationTimeUtc > time; }
};
BOOST_DESCRIBE_STRUCT(Token, (), (Value, ExpirationTimeUtc))

// The session. Everything but the session token is stored.
struct AuthorizationContext {
    // The hash of the credential with which the session began.
    std::int32_t AuthenticatorHash = 0;
    std::string ClientType;
    // The token that requests are sent with. After a start of the app it is empty until the first login.
    std::optional<Token> SessionToken;
    // The token that renews the session.
    std::optional<Token> RefreshToken;
    std::string UserReferenceId;
};
BOOST_DESCRIBE_STRUCT(AuthorizationContext, (),
                      (AuthenticatorHash, ClientType, SessionToken, RefreshToken, UserReferenceId))

// Gives access to the session. Main thread only.
class IAuthorizationContextProvider {
public:
    virtual ~IAuthorizationContextProvider() = default;

    // Never null. If nobody is logged in, the session is empty.
    virtual Ref<const UserService::AuthorizationContext> AuthorizationContext() = 0;
    // Whether there is a session token. With `validateSessionToken`, it must not have run out, either.
    virtual bool IsLoggedIn(bool validateSessionToken) = 0;
};

}  // namespace UserService
