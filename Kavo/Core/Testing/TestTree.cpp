/*
 * Builds a scope from the basic services and the test's own, then creates the root controller from
 * it and launches it.
 */
#include "Kavo/Core/Testing/TestTree.h"

#include "Kavo/Core/Controllers/ControllerFactory.h"
#include "Kavo/Core/Scopes/ScopesInstaller.h"

namespace Kavo::Core {

TestTree::TestTree(const Installer& installer) {
    ContainerBuilder builder;
    builder.Register<ControllerFactory>(Lifetime::Scoped).As<IControllerFactory>();
    builder.Install<ScopesInstaller>();
    if (installer) {
        installer(builder);
    }
    Scope = builder.Build();
    Root = Scope->Create<RootController>();
    Root->LaunchTree({});
}

TestTree::~TestTree() {
    // The root goes first, since it was created from the scope and its controllers may still use
    // it.
    Root->Dispose();
    Root = nullptr;
    Scope->Dispose();
    Scope = nullptr;
}

}  // namespace Kavo::Core
