#pragma once

namespace Kavo::Core {

// Starts the game anew without leaving the process, as after the player's data was replaced. All that lives in the app
// scope is disposed inside the call, its caller too.
class IAppRestartCommand {
public:
    virtual ~IAppRestartCommand() = default;
    virtual void Execute() = 0;
};

}  // namespace Kavo::Core
