#pragma once

#include "Libraries/Veltrano.Controllers/ControllerBase.h"

namespace Veltrano::Controllers {

enum class ControllerWithResultState : std::uint8_t { None, WaitForResultAsync, Completed, Failed };
BOOST_DESCRIBE_ENUM(ControllerWithResultState, None, WaitForResultAsync, Completed, Failed)

// What ControllerWithResultBase does whatever its types are.
class ControllerWithAnyResult : public ControllerBase {
public:
    // One at a time. A cancelled token cancels a result that is not set yet.
    Task<AnyResult> GetAnyResult(CancellationToken token);

    std::string ToString() const override;

protected:
    void CompleteWith(AnyResult result);
    void Fail(std::exception_ptr error);

    // What the controller does. It begins once OnStart is over, unless that has given the result already. Its failure,
    // cancellations too, becomes the result; its end changes nothing.
    virtual Task<> FlowAsync(CancellationToken) { return {}; }
    // For what begins later and ends the controller when it fails.
    void StartFlow(Task<> flow);

    void OnStop() override;

private:
    struct Outcome {
        AnyResult Result;
        std::exception_ptr Error;
    };

    void Offer(ControllerWithResultState state, Outcome outcome);
    void SetOutcome(const Outcome& outcome);
    void OnStarted() override;
    void OnStopEnded() override;
    void Cancel();
    void CancelOnMainThread();
    Task<> FailWithAsync(Task<> flow);

    CompletionSource<AnyResult> _resultSource;
    std::optional<Outcome> _heldOutcome;
    ControllerWithResultState _resultState = ControllerWithResultState::None;
};

// A controller whose parent awaits its one outcome: a value, a failure or a cancellation; the first one counts. Setting
// it resumes the parent at once, which removes, stops and disposes the controller before the call returns: code after
// Complete() runs in a disposed controller. Stopped without an outcome, it is cancelled.
//
// Bases for others are written without types, deriving from ControllerWithAnyResult, and are then given as TBase.
template <class TArg = void, class TResult = void, class TBase = ControllerWithAnyResult>
class ControllerWithResultBase : public ControllerWithArgument<TArg, TBase> {
public:
    using Result = TResult;

    Task<TResult> GetResult(CancellationToken token) { return FromAny<TResult>(this->GetAnyResult(std::move(token))); }

protected:
    template <class T = TResult>
        requires(!std::is_void_v<TResult> && std::constructible_from<TResult, T>)
    void Complete(T&& result) {
        this->CompleteWith(std::make_shared<TResult>(std::forward<T>(result)));
    }
    void Complete()
        requires std::is_void_v<TResult>
    {
        this->CompleteWith(nullptr);
    }
};

}  // namespace Veltrano::Controllers
