#pragma once

namespace Kavo::Core {

// Knows whether the server has deleted the account that this device plays with. The app restarts when it learns that;
// a later login that succeeds ends it.
class IDeletedAccountHandler {
public:
    virtual ~IDeletedAccountHandler() = default;
    virtual bool IsAccountDeleted() const = 0;
    // Before the first login.
    virtual void Start() = 0;
};

}  // namespace Kavo::Core
