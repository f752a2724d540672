#pragma once

#include "Kavo/Core/Scopes/Cheats/ScopeCheats.h"

namespace Kavo::Core {

class ScopeCheatsHandler;

// What all scopes offer to developers.
class ScopeCheatsRegistry final : public Object {
public:
    Event<> Changed;

    void Register(Ref<ScopeCheatsHandler> cheats);
    void Unregister(const ScopeCheatsHandler& cheats);
    // The scopes that offer anything, sorted by name. Of two with one name the later scope counts.
    std::vector<std::pair<std::string, Ref<ScopeCheatsHandler>>> Named() const;

private:
    std::vector<Ref<ScopeCheatsHandler>> _cheats;
};

class ScopeCheatsHandler final : public Object, public IScopeCheatsHandler {
public:
    ScopeCheatsHandler(Ref<ScopeNode> node, Ref<ScopeCheatsRegistry> registry)
        : _node(std::move(node)), _registry(std::move(registry)) {}

    void Created() override { _registry->Register(Self(this)); }
    void Dispose() override { _registry->Unregister(*this); }

    Subscription AddAction(CheatAction action) override { return Add(_actions, std::move(action)); }
    Subscription AddInfo(CheatInfo info) override { return Add(_infos, std::move(info)); }

    const ScopeNode& Node() const { return *_node; }
    // In the order of adding.
    const std::vector<Ref<const CheatAction>>& Actions() const { return _actions; }
    const std::vector<Ref<const CheatInfo>>& Infos() const { return _infos; }

private:
    template <class TItem>
    Subscription Add(std::vector<Ref<const TItem>>& items, TItem item);

    Ref<ScopeNode> _node;
    Ref<ScopeCheatsRegistry> _registry;
    std::vector<Ref<const CheatAction>> _actions;
    std::vector<Ref<const CheatInfo>> _infos;
};

// Registers the cheats of the scope that is being built. Nothing is made before somebody adds one.
void RegisterScopeCheats(ContainerBuilder& builder);

}  // namespace Kavo::Core
