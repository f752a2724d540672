#pragma once

#include "TestAutomation/Commands/IAutomationCommand.h"

namespace Kavo::Cheats {

// Where the automation server finds the commands of the running app scope. It outlives them all; between two turns of
// the app there are none.
class CommandScopeHolder : public Object {
public:
    void SetCurrent(Ref<Resolver> scope) { _current = scope; }
    // Null between two turns of the app.
    Ref<Resolver> Current() const { return _current.lock(); }
    // Unless a newer one has taken its place.
    void Clear(const Resolver& scope);
    std::vector<Ref<TestAutomation::IAutomationCommand>> GetCommands() const;

private:
    Weak<Resolver> _current;
};

}  // namespace Kavo::Cheats
