#pragma once

#include "Base/Task.h"
#include "Libraries/Annalo/ClassLogger.h"

namespace Annalo {

// Logs the failure of a task. A cancellation is no failure, and is passed over.
void LogTaskError(const Logger& logger, const std::exception_ptr& exception);

// Logs that a task ended as cancelled though nobody cancelled it. That is a fault which nobody would notice otherwise,
// such as the use of a view that is gone.
void WarnOfCancellation(const Logger& logger, const std::exception_ptr& exception);

namespace Detail {

void LogEnd(const Base::Detail::TaskStateBase& task, const ClassLogger& log, CancellationToken token);

}  // namespace Detail

// Starts a task that nobody awaits, and logs its failure. It also warns if the task ends as cancelled while the token
// that was given to it isn't.
//
//     Forget(PlayAsync(cue, LifetimeToken()), Log, LifetimeToken());
template <class T>
void Forget(Task<T> task, const ClassLogger& log, CancellationToken token) {
    (void)[](Task<T> forgotten, const ClassLogger* ofClass, CancellationToken given)->Task<> {
        auto state = forgotten.State();
        co_await Base::Detail::SettledAwaiter<T>(state);
        Detail::LogEnd(*state.operator->(), *ofClass, std::move(given));
    }
    (std::move(task), &log, std::move(token));
}

// Awaits a step whose failure must not end the flow that it belongs to: a failure is logged, and the flow goes on. Only
// a cancelled token ends the flow.
//
//     co_await TryAsync(ShowPaymentAsync(token), Log, token);
template <class T>
Task<> TryAsync(Task<T> step, const ClassLogger& log, CancellationToken token) {
    return [](Task<T> awaited, const ClassLogger* ofClass, CancellationToken given) -> Task<> {
        const auto outcome = co_await Settled(std::move(awaited));
        given.ThrowIfCancelled();
        if (outcome.IsFailed()) {
            LogTaskError(*ofClass, outcome.Error());
        }
    }(std::move(step), &log, std::move(token));
}

}  // namespace Annalo
