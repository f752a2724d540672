#pragma once

#include "Kavo/Core/Scopes/ScopeFactory.h"

namespace Kavo::Core {

// The lifetime scope that a controller builds for its children.
class ControllerScope {
public:
    // Below `parent`, named after the controller unless the installer says otherwise.
    void Build(Resolver& parent, const ControllerBase& owner, const Installer& installer);
    const Ref<Resolver>& Scope() const { return _scope; }
    std::string Describe(const ControllerBase& owner) const;

private:
    Ref<Resolver> _scope;
    std::int64_t _milliseconds = 0;
};

// A controller with a scope of its own, which lives exactly as long: built in OnStart from what Install() registers,
// and disposed with the controller, while the children are stopped but not disposed yet. All children come from it.
//
//     class LobbyScopeController final : public ScopedControllerWithResultBase<LobbyArguments> {
//         void Install(ContainerBuilder& builder) override { builder.Install<LobbyScreenInstaller>(); }
//         void OnStart() override {
//             ScopedControllerWithResultBase::OnStart();
//             StartFlow(FlowAsync());  // executes the main child, and completes with its result
//         }
//     };
template <class TArg = void, class TResult = void>
class ScopedControllerWithResultBase : public ControllerWithResultBase<TArg, TResult> {
public:
    std::string ToString() const override { return _scope.Describe(*this); }

    void Injected(Resolver& scope) override {
        ControllerWithResultBase<TArg, TResult>::Injected(scope);
        _parentScope = Self(&scope);
    }

protected:
    virtual void Install(ContainerBuilder& builder) = 0;

    void OnStart() override {
        ControllerWithResultBase<TArg, TResult>::OnStart();
        _scope.Build(*_parentScope, *this, [this](ContainerBuilder& builder) { Install(builder); });
        this->AddDisposable(_scope.Scope());
        this->SetControllerFactory(_scope.Scope()->template Resolve<IControllerFactory>());
    }

    // Null until OnStart.
    const Ref<Resolver>& Scope() const { return _scope.Scope(); }

private:
    Ref<Resolver> _parentScope;
    ControllerScope _scope;
};

}  // namespace Kavo::Core
