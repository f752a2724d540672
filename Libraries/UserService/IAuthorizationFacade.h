#pragma once

namespace UserService {

using namespace Base;

// Gives the session's token to requests. Any thread may ask. The answer comes on the main thread, where the session is
// kept.
class IAuthorizationFacade {
public:
    virtual ~IAuthorizationFacade() = default;

    // Raised on the main thread after each renewal, with the new token.
    virtual Event<std::string>& SessionTokenUpdated() = 0;

    // Returns a valid token, and renews it if necessary. GetSessionTokenAsync() and RefreshSessionTokenAsync() fail
    // with an InvalidOperationError without a session, and with an UnauthorizedException if the session can't be
    // renewed any more.
    virtual Task<std::string> GetSessionTokenAsync() = 0;
    // Renews a token that the server has refused. Calls during a renewal share its result.
    virtual Task<std::string> RefreshSessionTokenAsync() = 0;
};

// The session is over, and the player has to log in again.
class UnauthorizedException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "UnauthorizedException"; }
};

}  // namespace UserService
