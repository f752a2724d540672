#pragma once

namespace Kavo::Core {

// The app is idle while the lobby stands ready and nothing is shown over it.
class IAppIdleState {
public:
    virtual ~IAppIdleState() = default;
    virtual bool IsIdle() const = 0;
    virtual Event<>& Idled() = 0;
};

}  // namespace Kavo::Core
