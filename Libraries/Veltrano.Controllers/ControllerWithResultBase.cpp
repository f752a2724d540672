#include "Libraries/Veltrano.Controllers/ControllerWithResultBase.h"

#include "Libraries/Annalo/Annalo.h"

namespace Veltrano::Controllers {

Task<AnyResult> ControllerWithAnyResult::GetAnyResult(CancellationToken token) {
    if (_resultState == ControllerWithResultState::WaitForResultAsync) {
        throw InvalidOperationError(Name() +
                                    " ControllerWithResult awaited from incorrect state: " + Enums::Name(_resultState));
    }
    if (_resultState == ControllerWithResultState::None) {
        _resultState = ControllerWithResultState::WaitForResultAsync;
    }
    auto registration = token.Register(this, &ControllerWithAnyResult::CancelOnMainThread);
    co_return co_await _resultSource.Task();
}

std::string ControllerWithAnyResult::ToString() const {
    return _resultState == ControllerWithResultState::WaitForResultAsync ? Name() + " : " + Enums::Name(_resultState)
                                                                         : ControllerBase::ToString();
}

void ControllerWithAnyResult::CompleteWith(AnyResult result) {
    Offer(ControllerWithResultState::Completed, {std::move(result), nullptr});
}

void ControllerWithAnyResult::Fail(std::exception_ptr error) {
    Offer(ControllerWithResultState::Failed, {nullptr, std::move(error)});
}

void ControllerWithAnyResult::Cancel() {
    if (_resultState == ControllerWithResultState::None ||
        _resultState == ControllerWithResultState::WaitForResultAsync) {
        Fail(std::make_exception_ptr(OperationCanceled()));
    }
}

void ControllerWithAnyResult::CancelOnMainThread() {
    if (MainQueue::IsMainThread()) {
        Cancel();
    } else {
        PostToMain([self = Self(this)] { self->Cancel(); });
    }
}

// Sets the result. While the children are being stopped, the parent must not go on yet, because it would dispose the
// controller in the middle of its stop.
void ControllerWithAnyResult::Offer(ControllerWithResultState state, Outcome outcome) {
    _resultState = state;
    if (_heldOutcome) {
        return;
    }
    if (IsStoppingChildren()) {
        _heldOutcome = std::move(outcome);
    } else {
        SetOutcome(outcome);
    }
}

void ControllerWithAnyResult::OnStopEnded() {
    if (auto outcome = std::exchange(_heldOutcome, std::nullopt)) {
        SetOutcome(*outcome);
    }
    // If an override of OnStop has thrown, it may not have called the base's function, which cancels the result.
    Cancel();
}

void ControllerWithAnyResult::SetOutcome(const Outcome& outcome) {
    if (outcome.Error) {
        _resultSource.TryFail(outcome.Error);
    } else {
        _resultSource.TryComplete(outcome.Result);
    }
}

void ControllerWithAnyResult::OnStop() {
    Cancel();
    ControllerBase::OnStop();
}

void ControllerWithAnyResult::OnStarted() {
    if (State() == ControllerState::Running && _resultState == ControllerWithResultState::None) {
        Task<> flow;
        try {
            flow = FlowAsync(LifetimeToken());
        } catch (...) {
            flow = FailedTask(std::current_exception());
        }
        if (flow) {
            StartFlow(std::move(flow));
        }
    }
}

void ControllerWithAnyResult::StartFlow(Task<> flow) {
    Forget(FailWithAsync(std::move(flow)));
}

Task<> ControllerWithAnyResult::FailWithAsync(Task<> flow) {
    const bool isStarting = flow.IsFinished();
    auto outcome = co_await Settled(std::move(flow));
    if (outcome.IsCancelled() && !LifetimeToken().IsCancelled() && !IsEnding()) {
        Annalo::WarnOfCancellation(Annalo::LogManager::Default()->GetLogger(Name()), outcome.Error());
    }
    // Logs a failure that nobody awaits. A flow that fails during the start isn't logged, because the parent awaits the
    // result right after that.
    if (outcome.IsFailed() && !isStarting && _resultState == ControllerWithResultState::None) {
        Annalo::LogTaskError(Annalo::LogManager::Default()->GetLogger(Name()), outcome.Error());
    }
    if (!outcome.IsCompleted()) {
        Fail(outcome.Error());
    }
}

}  // namespace Veltrano::Controllers
