#pragma once

#include "TestAutomation/Commands/IAutomationCommand.h"

namespace Kavo::Cheats {

// Gives the automation server the commands of the running app scope. It outlives restarts of the app; during a restart
// there are no commands.
class CommandScopeHolder : public Object {
public:
    void SetCurrent(Ref<Resolver> scope) { _current = scope; }
    // Null while the app restarts.
    Ref<Resolver> Current() const { return _current.lock(); }
    // Does nothing if a newer scope has taken this one's place.
    void Clear(const Resolver& scope);
    std::vector<Ref<TestAutomation::IAutomationCommand>> GetCommands() const;

private:
    Weak<Resolver> _current;
};

}  // namespace Kavo::Cheats
