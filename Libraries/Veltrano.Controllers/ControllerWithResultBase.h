#pragma once

#include "Libraries/Veltrano.Controllers/ControllerBase.h"

namespace Veltrano::Controllers {

enum class ControllerWithResultState : std::uint8_t { None, WaitForResultAsync, Completed, Failed };
BOOST_DESCRIBE_ENUM(ControllerWithResultState, None, WaitForResultAsync, Completed, Failed)

// The part of ControllerWithResultBase that doesn't depend on its types.
class ControllerWithAnyResult : public ControllerBase {
public:
    // Awaits the result; only one caller may do so at a time. If the token is cancelled before there is a result, the
    // result is cancelled.
    Task<AnyResult> GetAnyResult(CancellationToken token);

    std::string ToString() const override;

protected:
    void CompleteWith(AnyResult result);
    void Fail(std::exception_ptr error);

    // What the controller does. It begins after OnStart, unless that has set the result already. If it fails or is
    // cancelled, that is the result. If it just ends, the result stays open.
    virtual Task<> FlowAsync(CancellationToken) { return {}; }
    // Adds a flow that begins later. If it fails, that is the controller's result.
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

// A controller whose parent awaits its result: a value, a failure or a cancellation. The first one counts. Setting it
// resumes the parent at once, which removes, stops and disposes the controller before the call returns. So code after
// Complete() runs in a disposed controller. If it is stopped without a result, the result is cancelled.
//
// A base class for several controllers derives from ControllerWithAnyResult, without types, and is then given as TBase.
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
