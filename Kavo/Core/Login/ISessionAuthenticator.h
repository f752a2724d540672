#pragma once

namespace Kavo::Core {

// Makes one attempt to log in. It ends when there is a session and the game knows whose it is, or fails with the
// reason.
class ISessionAuthenticator {
public:
    virtual ~ISessionAuthenticator() = default;
    virtual Task<> AuthenticateAsync(CancellationToken token) = 0;
    // False once a session was lost that nobody can renew.
    virtual bool HasSession() const = 0;
};

}  // namespace Kavo::Core
