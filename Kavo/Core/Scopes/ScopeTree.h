#pragma once

#include "Kavo/Core/Scopes/ScopeNode.h"

namespace Kavo::Core {

// The scopes of the running app, from the app scope down. Each restart makes a new one.
class IScopeTree {
public:
    virtual ~IScopeTree() = default;
    virtual const Ref<ScopeNode>& Root() const = 0;
    virtual Event<Ref<ScopeNode>>& ScopeRegistered() = 0;
    virtual Event<Ref<ScopeNode>>& ScopeRemoved() = 0;
};

class ScopeTree final : public Object, public IScopeTree {
public:
    explicit ScopeTree(Ref<ScopeNode> root) : _root(std::move(root)) {}

    const Ref<ScopeNode>& Root() const override { return _root; }
    Event<Ref<ScopeNode>>& ScopeRegistered() override { return _scopeRegistered; }
    Event<Ref<ScopeNode>>& ScopeRemoved() override { return _scopeRemoved; }

private:
    Ref<ScopeNode> _root;
    Event<Ref<ScopeNode>> _scopeRegistered;
    Event<Ref<ScopeNode>> _scopeRemoved;
};

}  // namespace Kavo::Core
