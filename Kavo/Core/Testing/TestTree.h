#pragma once

#include "Engine/Testing/TestGame.h"

#include "Kavo/Core/Scopes/ScopeFactory.h"

namespace Kavo::Core {

// A headless game with an app scope and a running root controller, for tests of what lives in a tree:
//
//     TestTree tree([](ContainerBuilder& builder) { builder.Register<WalletService>(Lifetime::Singleton); });
//     auto answer = tree.Root->ExecuteAndWaitResultAsync<QuestionController>();
//     tree.Game.Step(1);
//
// At its end everything is disposed, and the test fails for what is left (see TestGame).
class TestTree {
public:
    class RootController final : public Veltrano::Controllers::RootController {
    public:
        using ControllerBase::Execute;
        using ControllerBase::ExecuteAndWaitResultAsync;
        using ControllerBase::LifetimeToken;
    };

    explicit TestTree(const Installer& installer = {});
    ~TestTree();

    template <class T>
    Ref<T> Resolve() {
        return Scope->Resolve<T>();
    }

    TestGame Game;
    Ref<Resolver> Scope;
    Ref<RootController> Root;
};

}  // namespace Kavo::Core
