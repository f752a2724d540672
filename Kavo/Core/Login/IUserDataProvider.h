#pragma once

namespace Kavo::Core {

// Who the player is. Main thread only.
class IUserDataProvider {
public:
    virtual ~IUserDataProvider() = default;

    // Before the login, this is the last player on this device; empty on a fresh installation.
    virtual std::string UserId() const = 0;
    // A temporary one before the login.
    virtual std::string SessionId() const = 0;
    virtual std::string UserReferenceId() const = 0;
    // Never stored and never logged.
    virtual std::string SessionToken() const = 0;
    virtual bool IsAccountDeleted() const = 0;
    // Returns false if the value holds only until the app restarts, as on a full disk.
    virtual bool SetIsAccountDeleted(bool isDeleted) = 0;
};

}  // namespace Kavo::Core
