#pragma once

namespace Kavo::Core {

// The connection over which servers tell the game what happens. Main thread only.
class IMessagingService {
public:
    virtual ~IMessagingService() = default;

    virtual Event<>& ConnectionLost() = 0;
    virtual Event<>& ConnectionRestored() = 0;
    virtual bool IsConnected() const = 0;
    // Returns at once.
    virtual void Start() = 0;
};

}  // namespace Kavo::Core
