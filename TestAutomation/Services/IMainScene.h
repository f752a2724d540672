#pragma once

#include "Base/Task.h"

namespace TestAutomation {

using namespace Base;

// The game itself, as sessions start and end it.
class IMainScene {
public:
    virtual ~IMainScene() = default;
    virtual bool IsLoaded() const = 0;
    virtual void Load() = 0;
    // Ends when nothing of the game runs any more.
    virtual Task<> UnloadAsync() = 0;
};

}  // namespace TestAutomation
