#pragma once

namespace Kavo::Core {

// Knows whether the server has deleted the account that this device plays with. The app restarts when the server says
// so, and again when a later login succeeds after all.
class IDeletedAccountHandler {
public:
    virtual ~IDeletedAccountHandler() = default;
    virtual bool IsAccountDeleted() const = 0;
    // Call this before the first login.
    virtual void Start() = 0;
};

}  // namespace Kavo::Core
