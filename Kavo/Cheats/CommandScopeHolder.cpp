/*
 * Refers to the app scope weakly and resolves the commands anew on each call.
 */
#include "Kavo/Cheats/CommandScopeHolder.h"

namespace Kavo::Cheats {

void CommandScopeHolder::Clear(const Resolver& scope) {
    if (_current.lock().get() == &scope) {
        _current.reset();
    }
}

std::vector<Ref<TestAutomation::IAutomationCommand>> CommandScopeHolder::GetCommands() const {
    auto scope = _current.lock();
    // A disposed scope can still be referenced elsewhere, so a successful lock alone isn't enough.
    return scope && !scope->IsDisposed() ? scope->ResolveAll<TestAutomation::IAutomationCommand>()
                                         : std::vector<Ref<TestAutomation::IAutomationCommand>>();
}

}  // namespace Kavo::Cheats
