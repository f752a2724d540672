#pragma once

namespace Kavo::Core {

// The part of ScopedControllerWithResultBase that doesn't depend on its types.
class ScopedControllerWithAnyResult : public ControllerWithAnyResult {
public:
    std::string ToString() const override;
    void Injected(Resolver& scope) override;

protected:
    // Registers what the scope offers, besides all that its parents do. The scope is named after the controller unless
    // this sets a main tag.
    virtual void Install(ContainerBuilder& builder) = 0;

    void OnStart() override;

    // Null until OnStart.
    const Ref<Resolver>& Scope() const { return _scope; }

private:
    Ref<Resolver> _parentScope;
    Ref<Resolver> _scope;
    std::int64_t _createScopeMilliseconds = 0;
};

// A controller with a scope of its own, which lives exactly as long: built in OnStart from what Install() registers,
// and disposed with the controller, while the children are stopped but not disposed yet. All children come from it.
//
//     class LobbyScopeController final : public ScopedControllerWithResultBase<LobbyArguments> {
//         void Install(ContainerBuilder& builder) override { builder.Install<LobbyScreenInstaller>(); }
//         Task<> FlowAsync(CancellationToken token) override {
//             Complete(co_await ExecuteAndWaitResultAsync<LobbyScreenController>(Args(), token));
//         }
//     };
template <class TArg = void, class TResult = void>
class ScopedControllerWithResultBase : public ControllerWithResultBase<TArg, TResult, ScopedControllerWithAnyResult> {};

}  // namespace Kavo::Core
