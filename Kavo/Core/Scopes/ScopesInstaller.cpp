/*
 * Sets up what all scopes share: the tree, the cheats registry and the cheats tab, plus the first
 * factory. The root node is registered as an instance so that the tree and this factory hold the
 * same one.
 */
#include "Kavo/Core/Scopes/ScopesInstaller.h"

#include "Kavo/Core/Scopes/Cheats/ScopesCheatsTabHandler.h"
#include "Kavo/Core/Scopes/ScopeFactory.h"

namespace Kavo::Core {

void ScopesInstaller::Install(ContainerBuilder& builder) {
    auto root = Make<ScopeNode>();
    root->SetMainTag({"root"});
    builder.RegisterInstance(root);
    builder.Register<ScopeTree>(Lifetime::Singleton).As<IScopeTree>();
    builder.Register<ScopeFactory>(Lifetime::Singleton).As<IScopeFactory>();
    builder.Register<ScopeCheatsRegistry>(Lifetime::Singleton);
    RegisterCheatsTab<ScopesCheatsTabHandler>(builder);
}

}  // namespace Kavo::Core
