/*
 * Moves controllers through their states, from Created to Disposed, and keeps the tree consistent
 * when hooks throw or call back into it. A parent creates, initializes and starts a child through
 * StartChild(); ExecuteAndWaitAsync() builds on that and removes the child once its result is
 * there. Stopping goes down the tree before a controller's own OnStop(), and disposing needs a
 * finished stop. Errors are collected along the way, so that one failing step doesn't prevent the
 * others.
 */
#include "Libraries/Veltrano.Controllers/ControllerBase.h"

namespace Veltrano::Controllers {

namespace {

// Runs several steps, even if some of them throw.
class Steps {
public:
    template <class TStep>
    void Run(TStep&& step) {
        try {
            step();
        } catch (...) {
            Errors.push_back(std::current_exception());
        }
    }
    void Throw() { ThrowAll(std::move(Errors)); }

    // Stop() looks at this halfway, to tell early errors from those of its own last steps.
    std::vector<std::exception_ptr> Errors;
};

}  // namespace

void ControllerCompositeDisposable::Add(Subscription disposable) {
    if (_isDisposed) {
        disposable.Reset();
    } else if (disposable) {
        _disposables.push_back(std::move(disposable));
    }
}

void ControllerCompositeDisposable::Dispose() {
    // The flag is set and the list taken out before anything is disposed. A disposable that calls
    // Add() or Dispose() meanwhile thus can't change the list being walked.
    if (std::exchange(_isDisposed, true)) {
        return;
    }
    Steps steps;
    for (auto& disposable : std::exchange(_disposables, {})) {
        steps.Run([&] { disposable.Reset(); });
    }
    steps.Throw();
}

void ControllerBase::Injected(Resolver& scope) {
    _controllerFactory = scope.Resolve<IControllerFactory>();
}

const std::string& ControllerBase::Name() const {
    if (_name.empty()) {
        _name = TypeNameOf(*this);
    }
    return _name;
}

std::string ControllerBase::ToString() const {
    return _state == ControllerState::Running ? Name() : Name() + " : " + Enums::Name(_state);
}

void ControllerBase::Initialize(CancellationToken external, CancellationToken parent) {
    if (_state != ControllerState::Created) {
        throw InvalidOperationError(
            Name() + " Initialized called from non-'Created' state. Current state: " + Enums::Name(_state));
    }
    _lifetime.emplace(external, parent);
    _lifetimeToken = _lifetime->Token();
    // If a token is cancelled already, this throws while the state is still Created, so no hook
    // has run.
    _lifetimeToken.ThrowIfCancelled();
    _state = ControllerState::Initialized;
}

void ControllerBase::Start() {
    if (_state != ControllerState::Initialized) {
        throw InvalidOperationError(
            Name() + " Controller should be initialized before adding. Current state: " + Enums::Name(_state));
    }
    // Set before OnStart(), so that a controller counts as running within its own hook.
    // OnStarted() follows after the whole OnStart(), including the part of a derived class.
    _state = ControllerState::Running;
    OnStart();
    OnStarted();
}

bool ControllerBase::IsEnding() const {
    for (auto node = Self(this); node; node = node->_parent.lock()) {
        if (node->_isStopping || node->_state != ControllerState::Running) {
            return true;
        }
    }
    return false;
}

void ControllerBase::Stop() {
    // Stopping a child may resume flows that stop this controller a second time.
    if (_isStopping || _state == ControllerState::Stopped || _state == ControllerState::Disposed) {
        return;
    }
    // A controller that its scope also offers as a service may never have been started.
    if (_state == ControllerState::Created) {
        _state = ControllerState::Stopped;
        return;
    }
    // Keeps the object alive to the end of the function, even if a resumed flow drops the last
    // other reference.
    auto self = Self(this);
    _isStopping = true;
    Steps steps;
    steps.Run([&] { OnStopping(); });
    // Walks a copy, because a stopped child can resume an ExecuteAndWaitAsync() that removes it
    // from _children.
    for (const auto& child : std::vector(_children)) {
        steps.Run([&] { child->Stop(); });
    }
    // The children still left go behind the controller's own disposables and are disposed after
    // them.
    for (const auto& child : _children) {
        AddDisposable(child);
    }
    _state = ControllerState::Stopped;
    // Taken before the controller's own steps. An error from OnStopping() or a child leads to an
    // AggregateError below, even if it is the only one.
    bool areChildrenStopped = steps.Errors.empty();
    steps.Run([&] { _untilStopped.Dispose(); });
    steps.Run([&] { OnStop(); });
    _isStopping = false;
    steps.Run([&] { OnStopEnded(); });
    // Makes up for a Dispose() that was put off while the children were stopping.
    if (std::exchange(_isDisposeRequested, false)) {
        steps.Run([&] { Release(); });
    }
    if (!areChildrenStopped) {
        throw AggregateError(std::move(steps.Errors));
    }
    steps.Throw();
}

void ControllerBase::Stop(const std::exception_ptr& rootCause) {
    try {
        Stop();
    } catch (...) {
        throw AggregateError({rootCause, std::current_exception()});
    }
}

void ControllerBase::Dispose() {
    // While the children are being stopped, releasing would be too early. The request is noted and
    // Stop() carries it out at its end.
    if (_isStopping && _state != ControllerState::Stopped) {
        _isDisposeRequested = true;
        return;
    }
    auto self = Self(this);
    Steps steps;
    steps.Run([&] { Stop(); });
    // Runs even if Stop() threw, since the state is Stopped by then.
    steps.Run([&] { Release(); });
    steps.Throw();
}

void ControllerBase::Release() {
    // Lets a second Dispose() pass without effect, for example after Stop() has carried out a
    // noted request.
    if (_state != ControllerState::Stopped) {
        return;
    }
    Steps steps;
    steps.Run([&] {
        if (_lifetime) {
            _lifetime->Cancel();
        }
    });
    steps.Run([&] { _disposables.Dispose(); });
    steps.Throw();
    _children.clear();
    _state = ControllerState::Disposed;
}

Ref<ControllerBase> ControllerBase::StartChild(ControllerRequest request, CancellationToken token) {
    token.ThrowIfCancelled();
    if (_isStopping || _state == ControllerState::Stopped || _state == ControllerState::Disposed) {
        throw OperationCanceled(Name() + " is stopping and starts no more children.");
    }
    auto child = (request.Factory ? request.Factory : _controllerFactory)->Create(request.Type);
    child->_parent = Self(this);
    child->_argument = std::move(request.Argument);
    child->Initialize(std::move(token), _lifetimeToken);
    // Listed before its start, so that a stop of this controller during the child's OnStart()
    // reaches the child too.
    _children.push_back(child);
    try {
        child->Start();
        return child;
    } catch (...) {
        auto error = std::current_exception();
        try {
            // OnStop() runs even though OnStart() threw. If it throws as well, the new error holds
            // both, the start's first.
            child->Stop(error);
        } catch (...) {
            error = std::current_exception();
        }
        RemoveChild(*child);
        try {
            child->Dispose();
        } catch (...) {
            error = std::make_exception_ptr(AggregateError({error, std::current_exception()}));
        }
        std::rethrow_exception(error);
    }
}

Task<AnyResult> ControllerBase::ExecuteAndWaitAsync(ControllerRequest request, CancellationToken token) {
    auto child = std::static_pointer_cast<ControllerWithAnyResult>(StartChild(std::move(request), token));
    auto outcome = co_await Settled(child->GetAnyResult(std::move(token)));
    // With an error, the child is stopped here, so that a failing stop is reported together with
    // its cause. With a result, Dispose() below does the stopping, and the value is returned after
    // that.
    std::exception_ptr error = outcome.Error();
    if (error) {
        try {
            child->Stop(error);
        } catch (...) {
            error = std::current_exception();
        }
    }
    RemoveChild(*child);
    child->Dispose();
    if (error) {
        std::rethrow_exception(error);
    }
    co_return outcome.Value();
}

void ControllerBase::RemoveChild(const ControllerBase& child) {
    std::erase_if(_children, [&](const auto& candidate) { return candidate.get() == &child; });
}

void RootController::LaunchTree(CancellationToken token) {
    AddDisposable(token.Register(this, [](RootController* root) {
        if (MainQueue::IsMainThread()) {
            root->Dispose();
        } else {
            // The tree belongs to the main thread. The captured reference keeps the root alive
            // until the posted call has run.
            PostToMain([self = Self(root)] { self->Dispose(); });
        }
    }));
    Initialize(token, {});
    Start();
}

}  // namespace Veltrano::Controllers
