#pragma once

#include "Libraries/Veltrano.Controllers/ControllerCompositeDisposable.h"
#include "Libraries/Veltrano.Controllers/ControllerFactory.h"

namespace Veltrano::Controllers {

enum class ControllerState : std::uint8_t { Created, Initialized, Running, Stopped, Disposed };
BOOST_DESCRIBE_ENUM(ControllerState, Created, Initialized, Running, Stopped, Disposed)

template <class TArg, class TResult>
class ControllerWithResultBase;
template <class TResult>
class IControllerWithResult;

// A node of the one tree that every screen, popup, feature root and round module is in. It starts its flow in OnStart,
// lives until its parent stops or disposes it, and takes its children along: they are stopped first, in the order of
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

    // Disposed with the controller, in the order of adding.
    template <class T>
    void AddDisposable(T disposable) {
        _disposables.Add(std::move(disposable));
    }

    // Takes the factory of the scope it is made from. Overrides call their base's.
    virtual void Injected(Resolver& scope);

protected:
    // Cancelled when the controller is disposed, and with its parent's and the token given at its start.
    const CancellationToken& LifetimeToken() const { return _lifetimeToken; }

    // Hooks; overrides call their base's. OnStopping runs before the children are stopped, OnStop afterwards, in the
    // state Stopped.
    virtual void OnStart() {}
    virtual void OnStopping() {}
    virtual void OnStop() {}

    // Who makes the children from now on; at first the scope that this controller was made from.
    void SetControllerFactory(Ref<IControllerFactory> factory) { _controllerFactory = std::move(factory); }

    // Starts a child that runs until this controller stops. Without a factory it is made from this controller's scope.
    template <class T>
    Ref<T> Execute(Ref<IControllerFactory> factory = nullptr) {
        return std::static_pointer_cast<T>(StartChild({&ControllerTypeOf<T>, std::move(factory)}, {}));
    }
    template <class T>
    Ref<T> Execute(typename T::Argument argument, Ref<IControllerFactory> factory = nullptr) {
        return std::static_pointer_cast<T>(
            StartChild({&ControllerTypeOf<T>, std::move(factory), HandOver<T>(std::move(argument))}, {}));
    }

    // Starts a child and waits for its result; then the child is removed, stopped and disposed, and the caller goes on.
    // The child has started when the call returns; every failure comes through the task.
    template <class T>
    Task<typename T::Result> ExecuteAndWaitResultAsync(CancellationToken token = {},
                                                       Ref<IControllerFactory> factory = nullptr) {
        return StartAndWaitAsync<typename T::Result>({&ControllerTypeOf<T>, std::move(factory)}, &AwaitedAs<T>,
                                                     std::move(token));
    }
    template <class T>
        requires(!std::is_void_v<typename T::Argument>)
    Task<typename T::Result> ExecuteAndWaitResultAsync(typename T::Argument argument, CancellationToken token = {},
                                                       Ref<IControllerFactory> factory = nullptr) {
        return StartAndWaitAsync<typename T::Result>(
            {&ControllerTypeOf<T>, std::move(factory), HandOver<T>(std::move(argument))}, &AwaitedAs<T>,
            std::move(token));
    }

    // From the start of a stop until its end.
    bool IsStopping() const { return _isStopping; }
    // Runs when the stop that is under way ends, also when it fails.
    virtual void OnStopEnded() {}

private:
    struct ChildRequest {
        const ControllerType* Type;
        Ref<IControllerFactory> Factory;
        std::function<void(ControllerBase&)> SetArgument;
    };

    template <class T>
    static std::function<void(ControllerBase&)> HandOver(typename T::Argument argument) {
        return [argument = std::make_shared<typename T::Argument>(std::move(argument))](ControllerBase& child) {
            static_cast<T&>(child).SetArgument(std::move(*argument));
        };
    }
    template <class T>
    static Ref<IControllerWithResult<typename T::Result>> AwaitedAs(Ref<ControllerBase> child) {
        return std::static_pointer_cast<T>(std::move(child));
    }

    Ref<ControllerBase> StartChild(ChildRequest request, CancellationToken token);
    void RemoveChild(const ControllerBase& child);
    void StopChildrenAndSelf();
    void Release();
    template <class TResult>
    Task<TResult> StartAndWaitAsync(ChildRequest request,
                                    Ref<IControllerWithResult<TResult>> (*awaited)(Ref<ControllerBase>),
                                    CancellationToken token);

    Ref<IControllerFactory> _controllerFactory;
    std::vector<Ref<ControllerBase>> _children;
    ControllerCompositeDisposable _disposables;
    std::optional<CancellationSource> _lifetime;
    CancellationToken _lifetimeToken;
    mutable std::string _name;
    ControllerState _state = ControllerState::Created;
    bool _isStopping = false;
    bool _isDisposeRequested = false;
};

// The root of the tree.
class RootController : public ControllerBase {
public:
    // Starts the tree, and disposes all of it when the token, not cancelled yet, is cancelled.
    void LaunchTree(CancellationToken token);
};

}  // namespace Veltrano::Controllers

#include "Libraries/Veltrano.Controllers/ControllerWithResultBase.h"
