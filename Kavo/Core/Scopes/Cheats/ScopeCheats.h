#pragma once

#include "Base/Reactive.h"

#include "Kavo/Core/Scopes/ScopeNode.h"

namespace Kavo::Core {

struct CheatAction {
    std::string Name;
    std::function<void()> Callback;  // empty for a header
};

struct CheatInfo {
    std::string Label;
    Ref<IReadonlyReactiveProperty<std::string>> Value;
};

// Collects what a scope offers to developers. Each scope below the app's has its own, and each item stays until its
// subscription ends.
class IScopeCheatsHandler {
public:
    virtual ~IScopeCheatsHandler() = default;
    [[nodiscard]] virtual Subscription AddAction(CheatAction action) = 0;
    [[nodiscard]] virtual Subscription AddInfo(CheatInfo info) = 0;
};

// What a scope offers to developers as long as it lives, in the tab "Scopes" of their panel:
//
//     class LobbyScopeCheats final : public BaseScopeCheats {
//         void RegisterCheats() override { AddAction("Next page", [this] { _pages->Next(); }); }
//     };
//     builder.Register<LobbyScopeCheats>(Lifetime::Singleton).As<IInitializable>();
class BaseScopeCheats : public Object, public IInitializable {
public:
    explicit BaseScopeCheats(Ref<IScopeCheatsHandler> scopeCheats) : _scopeCheats(std::move(scopeCheats)) {}

    void Initialize() override { RegisterCheats(); }
    void Dispose() override { _added.clear(); }

protected:
    virtual void RegisterCheats() = 0;

    void AddAction(std::string name, std::function<void()> callback) {
        _added.push_back(_scopeCheats->AddAction({std::move(name), std::move(callback)}));
    }
    void AddHeader(std::string name) { AddAction(std::move(name), {}); }
    void AddInfo(std::string label, Ref<IReadonlyReactiveProperty<std::string>> value) {
        _added.push_back(_scopeCheats->AddInfo({std::move(label), std::move(value)}));
    }

private:
    Ref<IScopeCheatsHandler> _scopeCheats;
    std::vector<Subscription> _added;
};

}  // namespace Kavo::Core
