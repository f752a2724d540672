#pragma once

namespace Kavo::Core {

// The app is idle while the lobby stands ready and nothing is shown over it but a page, such as the store.
class IAppIdleState {
public:
    virtual ~IAppIdleState() = default;
    virtual bool IsIdle() const = 0;
    // Raised each time the app becomes idle, and each time the player is back from a page to an idle app.
    virtual Event<>& Idled() = 0;
    // Whether the player is on a page. Most of what waits for an idle app waits until he is back, too.
    virtual bool IsPageShown() const = 0;
};

}  // namespace Kavo::Core
