#pragma once

#include "Libraries/Veltrano.Controllers/AnyResult.h"
#include "Libraries/Veltrano.Controllers/ControllerCompositeDisposable.h"
#include "Libraries/Veltrano.Controllers/ControllerFactory.h"

namespace Veltrano::Controllers {

enum class ControllerState : std::uint8_t { Created, Initialized, Running, Stopped, Disposed };
BOOST_DESCRIBE_ENUM(ControllerState, Created, Initialized, Running, Stopped, Disposed)

// Describes a child to be started, without its type.
struct ControllerRequest {
    const ControllerType& Type;
    Ref<void> Argument;
    // Makes the child; without a factory, the parent's scope does.
    Ref<IControllerFactory> Factory;
};

// A node of the one tree to which every screen, popup, feature and round module belongs. It lives until its parent
// stops or disposes it, together with its children. These are stopped before it, in the order of starting, and disposed
// after the controller's own disposables. Main thread only.
class ControllerBase : public Object {
public:
    using Argument = void;

    // The parent calls these, in this order.
    void Initialize(CancellationToken external, CancellationToken parent);
    void Start();
    void Stop();
    // Throws errors that happen while stopping together with the given cause.
    void Stop(const std::exception_ptr& rootCause);
    void Dispose() final;

    // The name of the concrete class, without its namespaces.
    const std::string& Name() const;
    ControllerState State() const { return _state; }
    // The name, followed by the state unless the controller is running.
    virtual std::string ToString() const;

    // Adds something that is disposed with the controller, in the order of adding: a Subscription, or the Ref of an
    // object with a Dispose().
    template <class T>
    void AddDisposable(T disposable) {
        _disposables.Add(std::move(disposable));
    }

    // Takes the factory of the scope that makes this controller. Overrides have to call the base's function.
    virtual void Injected(Resolver& scope);

protected:
    // Keeps a subscription while the controller runs. It ends just before OnStop, after the children have stopped, in
    // the order of adding. A subscription that is added later ends at once.
    void UntilStopped(Subscription subscription) { _untilStopped.Add(std::move(subscription)); }

    // Cancelled when the controller is disposed, when its parent's token is cancelled, or the one that was given at its
    // start.
    const CancellationToken& LifetimeToken() const { return _lifetimeToken; }

    // Hooks for derived classes, which have to call the base's function. OnStopping runs before the children are
    // stopped. OnStop runs after that, when the state is Stopped already.
    virtual void OnStart() {}
    virtual void OnStopping() {}
    virtual void OnStop() {}

    // Sets the factory that makes the children. At first it is that of the scope that made this controller.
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
    // ExecuteAndWaitResultAsync() for a child whose types the caller doesn't know.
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
    // Whether this controller is stopping or stopped, by itself or because one above it is.
    bool IsEnding() const;
    virtual void OnStarted() {}
    // Called when a stop has ended, even if it failed.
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

// A controller that gets an argument from its parent before it starts.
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
    // Starts the tree. When the token is cancelled, the whole tree is disposed.
    void LaunchTree(CancellationToken token);
};

}  // namespace Veltrano::Controllers

#include "Libraries/Veltrano.Controllers/ControllerWithResultBase.h"
