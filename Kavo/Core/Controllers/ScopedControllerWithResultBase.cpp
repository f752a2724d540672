#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"

#include "Kavo/Core/Scopes/ScopeFactory.h"
#include "Kavo/Core/Scopes/ScopeTags.h"

namespace Kavo::Core {

void ScopedControllerWithAnyResult::Injected(Resolver& scope) {
    ControllerWithAnyResult::Injected(scope);
    _parentScope = Self(&scope);
}

void ScopedControllerWithAnyResult::OnStart() {
    ControllerWithAnyResult::OnStart();
    auto begin = std::chrono::steady_clock::now();
    auto install = [this](ContainerBuilder& builder) {
        Install(builder);
        RegisterDefaultMainScopeTag(builder, NameFromControllerType(Name()));
    };
    // Only the scope above the app scope has no IScopeFactory: the app scope registers it.
    auto factory = _parentScope->TryResolve<IScopeFactory>();
    _scope = factory ? factory->CreateScope(install) : _parentScope->CreateScope(install);
    AddDisposable(_scope);
    // Services that started in the new scope may have ended this controller, as a restart of the app does.
    LifetimeToken().ThrowIfCancelled();
    SetControllerFactory(_scope->Resolve<IControllerFactory>());
    auto duration = std::chrono::steady_clock::now() - begin;
    _createScopeMilliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(duration).count();
}

std::string ScopedControllerWithAnyResult::ToString() const {
    return Text::Format("SCOPE: {0} (Create scope time {1} MSec)", Name(), _createScopeMilliseconds);
}

}  // namespace Kavo::Core
