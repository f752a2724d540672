#pragma once

namespace UserService {

using namespace Base;

// The session's token for requests to the server. Any thread asks; the session itself lives on the main thread, where
// the answer is given.
class IAuthorizationFacade {
public:
    virtual ~IAuthorizationFacade() = default;

    // The new token after each renewal, on the main thread.
    virtual Event<std::string>& SessionTokenUpdated() = 0;

    // A valid one, renewed if need be. Without a session both fail with an InvalidOperationError; with one that can't
    // be renewed any more, with an UnauthorizedException.
    virtual Task<std::string> GetSessionTokenAsync() = 0;
    // For a token that the server refused. Who asks during a renewal gets its outcome.
    virtual Task<std::string> RefreshSessionTokenAsync() = 0;
};

// The player has to log in again.
class UnauthorizedException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "UnauthorizedException"; }
};

}  // namespace UserService
