#pragma once

#include "Kavo/Core/Scopes/ScopeTree.h"

namespace Kavo::Core {

using Installer = std::function<void(ContainerBuilder& builder)>;

// Makes scopes below the one that it belongs to. Each scope has its own factory.
class IScopeFactory {
public:
    virtual ~IScopeFactory() = default;
    // The caller owns the scope, and disposes it.
    virtual Ref<Resolver> CreateScope(const Installer& installer) = 0;
};

// Keeps the tree up to date. What fails while services of a new scope start is logged; the scope lives on.
class ScopeFactory final : public Object, public IScopeFactory {
public:
    ScopeFactory(Ref<Resolver> scope, Ref<ScopeNode> node, Ref<IScopeTree> tree)
        : _scope(std::move(scope)), _node(std::move(node)), _tree(std::move(tree)) {}

    Ref<Resolver> CreateScope(const Installer& installer) override;

private:
    Ref<Resolver> _scope;
    Ref<ScopeNode> _node;
    Ref<IScopeTree> _tree;
};

}  // namespace Kavo::Core
