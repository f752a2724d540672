/*
 * Creates child scopes and keeps the tree of nodes in step with them. A node is made first, the
 * scope is built around it, and ScopeRegistered is raised once the build has succeeded.
 */
#include "Kavo/Core/Scopes/ScopeFactory.h"

#include "Kavo/Core/Scopes/Cheats/ScopeCheatsRegistry.h"

namespace Kavo::Core {

static const ClassLogger Log("Core");

Ref<Resolver> ScopeFactory::CreateScope(const Installer& installer) {
    auto node = Make<ScopeNode>(_node);
    Ref<Resolver> scope;
    try {
        scope = _scope->CreateScope([&](ContainerBuilder& builder) {
            builder.RegisterInstance(node);
            // Replaces the parent's factory inside the new scope, so scopes made there hang below
            // this node.
            builder.Register<ScopeFactory>(Lifetime::Singleton).As<IScopeFactory>();
            RegisterScopeCheats(builder);
            installer(builder);
            builder.OnError([](const std::exception_ptr& error) { Log->Error("Error in entrypoint", error); });
            // Captures the parent and the tree themselves, not this factory, so the callback
            // doesn't depend on the factory's lifetime.
            builder.OnDispose([parent = _node, tree = _tree, node](Resolver&) {
                parent->RemoveChild(*node);
                tree->ScopeRemoved().Raise(node);
            });
        });
    } catch (...) {
        _node->RemoveChild(*node);
        throw;
    }
    _tree->ScopeRegistered().Raise(node);
    return scope;
}

}  // namespace Kavo::Core
