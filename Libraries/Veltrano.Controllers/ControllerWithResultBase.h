#pragma once

#include "Libraries/Veltrano.Controllers/ControllerBase.h"

namespace Veltrano::Controllers {

enum class ControllerWithResultState : std::uint8_t { None, WaitForResultAsync, Completed, Failed };
BOOST_DESCRIBE_ENUM(ControllerWithResultState, None, WaitForResultAsync, Completed, Failed)

// How a parent awaits a result.
template <class TResult>
class IControllerWithResult {
public:
    virtual ~IControllerWithResult() = default;
    // One at a time. A cancelled token cancels a result that is not set yet.
    virtual Task<TResult> GetResult(CancellationToken token) = 0;
};

// What a controller gets from its parent before it starts.
template <class TArg>
class ControllerWithArgument : public ControllerBase {
public:
    using Argument = TArg;
    void SetArgument(TArg argument) { _args.emplace(std::move(argument)); }

protected:
    const TArg& Args() const { return *_args; }

private:
    std::optional<TArg> _args;
};

template <>
class ControllerWithArgument<void> : public ControllerBase {
public:
    using Argument = void;
};

// A controller whose parent awaits its one outcome: a value, a failure or a cancellation; the first one counts. Setting
// it resumes the parent at once, which removes, stops and disposes the controller before the call returns: code after
// Complete() runs in a disposed controller. Stopped without an outcome, it is cancelled.
template <class TArg = void, class TResult = void>
class ControllerWithResultBase : public ControllerWithArgument<TArg>, public IControllerWithResult<TResult> {
public:
    using Result = TResult;

    Task<TResult> GetResult(CancellationToken token) override {
        if (_resultState == ControllerWithResultState::WaitForResultAsync) {
            throw InvalidOperationError(this->Name() +
                                        " ControllerWithResult awaited from incorrect state: " + StateName());
        }
        if (_resultState == ControllerWithResultState::None) {
            _resultState = ControllerWithResultState::WaitForResultAsync;
        }
        auto registration = token.Register(this, &ControllerWithResultBase::CancelOnMainThread);
        co_return co_await _resultSource.Task();
    }

    std::string ToString() const override {
        return _resultState == ControllerWithResultState::WaitForResultAsync ? this->Name() + " : " + StateName()
                                                                             : ControllerBase::ToString();
    }

protected:
    template <class T = TResult>
        requires(!std::is_void_v<TResult> && std::constructible_from<TResult, T>)
    void Complete(T&& result) {
        _resultState = ControllerWithResultState::Completed;
        Offer([result = std::make_shared<TResult>(std::forward<T>(result))](auto& source) {
            source.TryComplete(std::move(*result));
        });
    }
    void Complete()
        requires std::is_void_v<TResult>
    {
        _resultState = ControllerWithResultState::Completed;
        Offer([](auto& source) { source.TryComplete(); });
    }
    void Fail(std::exception_ptr error) {
        _resultState = ControllerWithResultState::Failed;
        Offer([error = std::move(error)](auto& source) { source.TryFail(error); });
    }

    // Starts the controller's flow: its failure, cancellations too, becomes the result.
    void StartFlow(Task<> flow) { Forget(FailWithAsync(std::move(flow))); }

    void OnStop() override {
        Cancel();
        ControllerBase::OnStop();
    }

private:
    using Outcome = std::function<void(CompletionSource<TResult>&)>;

    // While this controller's children are being stopped, who awaits it must not go on yet: it would dispose the
    // controller in the middle of its stop.
    void Offer(Outcome outcome) {
        if (this->IsStopping() && this->State() != ControllerState::Stopped) {
            if (!_heldOutcome) {
                _heldOutcome = std::move(outcome);
            }
        } else if (!_heldOutcome) {
            outcome(_resultSource);
        }
    }
    void OnStopEnded() override {
        if (auto outcome = std::exchange(_heldOutcome, nullptr)) {
            outcome(_resultSource);
        }
    }

    void Cancel() {
        if (_resultState == ControllerWithResultState::None ||
            _resultState == ControllerWithResultState::WaitForResultAsync) {
            _resultState = ControllerWithResultState::Failed;
            Offer([](auto& source) { source.TryCancel(); });
        }
    }
    void CancelOnMainThread() {
        if (MainQueue::IsMainThread()) {
            Cancel();
        } else {
            PostToMain([self = Self(this)] { self->Cancel(); });
        }
    }
    Task<> FailWithAsync(Task<> flow) {
        auto outcome = co_await Settled(std::move(flow));
        if (!outcome.IsCompleted()) {
            Fail(outcome.Error());
        }
    }
    std::string StateName() const { return Enums::Name(_resultState); }

    CompletionSource<TResult> _resultSource;
    Outcome _heldOutcome;
    ControllerWithResultState _resultState = ControllerWithResultState::None;
};

template <class TResult>
Task<TResult> ControllerBase::StartAndWaitAsync(ChildRequest request,
                                                Ref<IControllerWithResult<TResult>> (*awaited)(Ref<ControllerBase>),
                                                CancellationToken token) {
    auto child = StartChild(std::move(request), token);
    auto outcome = co_await Settled(awaited(child)->GetResult(std::move(token)));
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

}  // namespace Veltrano::Controllers
