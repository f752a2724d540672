#pragma once

#include "Libraries/UserService/IAuthenticator.h"

namespace UserService {

struct Token {
    std::string Value;
    UtcTime ExpirationTimeUtc = LargestTime;

    bool IsValidAt(UtcTime time) const { return ExpirationTimeUtc > time; }
};
BOOST_DESCRIBE_STRUCT(Token, (), (Value, ExpirationTimeUtc))

// The session. Stored, all but the session token.
struct AuthorizationContext {
    // Of the credential that began it.
    std::int32_t AuthenticatorHash = 0;
    std::string ClientType;
    // What requests are sent with; after a start there is none until the first login.
    std::optional<Token> SessionToken;
    // What a new session token is got with.
    std::optional<Token> RefreshToken;
    std::string UserReferenceId;
};
BOOST_DESCRIBE_STRUCT(AuthorizationContext, (),
                      (AuthenticatorHash, ClientType, SessionToken, RefreshToken, UserReferenceId))

// What is known of the session. Main thread only.
class IAuthorizationContextProvider {
public:
    virtual ~IAuthorizationContextProvider() = default;

    // Never null; an empty one without a session.
    virtual Ref<const UserService::AuthorizationContext> AuthorizationContext() = 0;
    // Whether there is a session token; with `validateSessionToken` one that hasn't run out.
    virtual bool IsLoggedIn(bool validateSessionToken) = 0;
};

}  // namespace UserService
