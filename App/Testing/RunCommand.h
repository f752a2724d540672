#pragma once

#include "Engine/Frames/FrameLoop.h"
#include "Kavo/Cheats/CommandScopeHolder.h"

namespace App {

// Runs one of the developers' commands in the game. Returns false if there is no command of that name, as between two
// turns of the app.
inline bool RunCommand(const Kavo::Cheats::CommandScopeHolder& scope, const std::string& name,
                       const std::string& parameters = "") {
    for (const auto& command : scope.GetCommands()) {
        if (command->Name() == name) {
            Forget(command->ExecuteAsync({name, parameters}));
            return true;
        }
    }
    return false;
}

}  // namespace App
