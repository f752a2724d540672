#pragma once

#include "Libraries/Veltrano.Controllers/AnyResult.h"
#include "Libraries/Veltrano.Controllers/ControllerCompositeDisposable.h"
#include "Libraries/Veltrano.Controllers/ControllerFactory.h"

namespace Veltrano::Controllers {

enum class ControllerState : std::uint8_t { Created, Initialized, Running, Stopped, Disposed };
BOOST_DESCRIBE_ENUM(ControllerState, Created, Initialized, Running, Stopped, Disposed)

// A child to be started, without its types.
struct ControllerRequest {
    const ControllerType& Type;
    Ref<void> Argument;
    // Without one it is made from its parent's scope.
    Ref<IControllerFactory> Factory;
};

// A node of the one tree that every screen, popup, feature root and round module is in. It lives until its parent stops
// or disposes it, and takes its children along: they are stopped first, in the order of
// starting, and disposed after the controller's own disposables. Main thread only.
class ControllerBase : public Object {
public:
    using Argument = void;

    // Called by the parent, in this order.
    void Initialize(CancellationToken external, CancellationToken parent);
    void Start();
    void Stop();
    // An error while stopping is thrown together with the cause.
    void Stop(const std::exception_ptr& rootCause);
    void Dispose() final;

    // The short name of the concrete class.
    const std::string& Name() const;
    ControllerState State() const { return _state; }
    // The name, with the state unless it runs.
    virtual std::string ToString() const;

    // Disposed with the controller, in the order of adding: a Subscription, or the Ref of what has a Dispose().
    template <class T>
    void AddDisposable(T disposable) {
        _disposables.Add(std::move(disposable));
    }

    // Takes the factory of the scope it is made from. Overrides call their base's.
    virtual void Injected(Resolver& scope);

protected:
    // What it listens to while it runs: ended just before OnStop, once the children have stopped, in the order of
    // adding. What comes later is ended at once.
    void UntilStopped(Subscription subscription) { _untilStopped.Add(std::move(subscription)); }

    // Cancelled when the controller is disposed, and with its parent's and the token given at its start.
    const CancellationToken& LifetimeToken() const { return _lifetimeToken; }

    // Hooks; overrides call their base's. OnStopping runs before the children are stopped, OnStop afterwards, in the
    // state Stopped.
    virtual void OnStart() {}
    virtual void OnStopping() {}
    virtual void OnStop() {}

    // Who makes the children from now on; at first the scope that this controller was made from.
    void SetControllerFactory(Ref<IControllerFactory> factory) { _controllerFactory = std::move(factory); }

    // Starts a child that runs until this controller stops.
    template <class T>
        requires std::is_void_v<typename T::Argument>
    Ref<T> Execute(Ref<IControllerFactory> factory = nullptr) {
        return std::static_pointer_cast<T>(StartChild({ControllerTypeOf<T>, nullptr, std::move(factory)}, {}));
    }
    template <class T>
    Ref<T> Execute(typename T::Argument argument, Ref<IControllerFactory> factory = nullptr) {
        return std::static_pointer_cast<T>(
            StartChild({ControllerTypeOf<T>, Boxed<T>(std::move(argument)), std::move(factory)}, {}));
    }

    // Starts a child and waits for its result; then the child is removed, stopped and disposed, and the caller goes on.
    // The child has started when the call returns; every failure comes through the task.
    template <class T>
        requires std::is_void_v<typename T::Argument>
    Task<typename T::Result> ExecuteAndWaitResultAsync(CancellationToken token = {},
                                                       Ref<IControllerFactory> factory = nullptr) {
        return FromAny<typename T::Result>(
            ExecuteAndWaitAsync({ControllerTypeOf<T>, nullptr, std::move(factory)}, std::move(token)));
    }
    template <class T>
    Task<typename T::Result> ExecuteAndWaitResultAsync(typename T::Argument argument, CancellationToken token = {},
                                                       Ref<IControllerFactory> factory = nullptr) {
        return FromAny<typename T::Result>(ExecuteAndWaitAsync(
            {ControllerTypeOf<T>, Boxed<T>(std::move(argument)), std::move(factory)}, std::move(token)));
    }
    // The same without types.
    Task<AnyResult> ExecuteAndWaitAsync(ControllerRequest request, CancellationToken token);

private:
    friend class ControllerWithAnyResult;
    template <class TArg, class TBase>
    friend class ControllerWithArgument;

    template <class T>
    static Ref<void> Boxed(typename T::Argument argument) {
        return std::make_shared<typename T::Argument>(std::move(argument));
    }

    Ref<ControllerBase> StartChild(ControllerRequest request, CancellationToken token);
    void RemoveChild(const ControllerBase& child);
    // Whether its children are being stopped.
    bool IsStoppingChildren() const { return _isStopping && _state != ControllerState::Stopped; }
    // Whether this is stopping or stopped, by itself or with one of those above.
    bool IsEnding() const;
    virtual void OnStarted() {}
    // Runs when the stop that is under way ends, also when it fails.
    virtual void OnStopEnded() {}
    void Release();

    Weak<const ControllerBase> _parent;
    Ref<void> _argument;
    Ref<IControllerFactory> _controllerFactory;
    std::vector<Ref<ControllerBase>> _children;
    ControllerCompositeDisposable _untilStopped;
    ControllerCompositeDisposable _disposables;
    std::optional<CancellationSource> _lifetime;
    CancellationToken _lifetimeToken;
    mutable std::string _name;
    ControllerState _state = ControllerState::Created;
    bool _isStopping = false;
    bool _isDisposeRequested = false;
};

// A controller that gets something from its parent before it starts.
template <class TArg, class TBase = ControllerBase>
class ControllerWithArgument : public TBase {
public:
    using Argument = TArg;

protected:
    const TArg& Args() const { return *static_cast<const TArg*>(this->_argument.get()); }
};
template <class TBase>
class ControllerWithArgument<void, TBase> : public TBase {};

// The root of the tree.
class RootController : public ControllerBase {
public:
    // Starts the tree, and disposes all of it when the token, not cancelled yet, is cancelled.
    void LaunchTree(CancellationToken token);
};

}  // namespace Veltrano::Controllers

#include "Libraries/Veltrano.Controllers/ControllerWithResultBase.h"
