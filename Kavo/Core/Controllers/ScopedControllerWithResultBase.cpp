#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"

#include "Kavo/Core/Scopes/ScopeTags.h"

namespace Kavo::Core {

void ControllerScope::Build(Resolver& parent, const ControllerBase& owner, const Installer& installer) {
    auto begin = std::chrono::steady_clock::now();
    auto install = [&](ContainerBuilder& builder) {
        installer(builder);
        RegisterDefaultMainScopeTag(builder, NameFromControllerType(owner.Name()));
    };
    // Only the app scope stands outside of the tree: it brings it.
    auto factory = parent.TryResolve<IScopeFactory>();
    _scope = factory ? factory->CreateScope(install) : parent.CreateScope(install);
    auto duration = std::chrono::steady_clock::now() - begin;
    _milliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(duration).count();
}

std::string ControllerScope::Describe(const ControllerBase& owner) const {
    return Text::Format("SCOPE: {0} (Create scope time {1} MSec)", owner.Name(), _milliseconds);
}

}  // namespace Kavo::Core
