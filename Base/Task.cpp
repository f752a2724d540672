/*
 * Carries a task's outcome to whoever waits for it. One atomic pointer is both the list of waiters
 * and, once it holds a special mark, the sign that the outcome is there, so a waiter is either
 * linked in time or told to go on by itself. The outcome is written before Publish() sets the
 * mark. Coroutines link a waiter that brings them back to their runner thread, while Race links
 * one waiter per task and settles a single source from them.
 */
#include "Base/Task.h"

#include "Base/TaskRunner.h"

namespace Base {

namespace Detail {

std::atomic<std::size_t> liveCoroutines = 0;

// Only the address counts. It differs from null, which means that nobody waits yet.
Waiter* TaskStateBase::Finished() {
    static Waiter mark;
    return &mark;
}

// The status comes first, because the move empties the error.
void TaskStateBase::SetError(std::exception_ptr error) {
    _status = IsCancellation(error) ? TaskStatus::Cancelled : TaskStatus::Failed;
    _error = std::move(error);
}

// A failed exchange reloads newest, so the mark is checked again on each try. After false the
// waiter isn't linked and its Resume never runs.
bool TaskStateBase::AddWaiter(Waiter* waiter) {
    auto* newest = _waiters.load(std::memory_order_acquire);
    do {
        if (newest == Finished()) {
            return false;
        }
        waiter->Next = newest;
    } while (!_waiters.compare_exchange_weak(newest, waiter, std::memory_order_acq_rel, std::memory_order_acquire));
    return true;
}

void TaskStateBase::Publish() {
    // Closes the list in the same step that takes it, so no waiter can slip in between. The loop
    // then turns newest-first into the order of waiting: C, B, A becomes A, B, C.
    auto* newest = _waiters.exchange(Finished(), std::memory_order_acq_rel);
    Waiter* oldest = nullptr;
    while (newest) {
        auto* next = newest->Next;
        newest->Next = oldest;
        oldest = newest;
        newest = next;
    }
    while (oldest) {
        // The waiter lies in the frame of the coroutine that continues here, so it may be gone afterwards.
        auto* next = oldest->Next;
        oldest->Resume(oldest);
        oldest = next;
    }
}

bool CoroutineWaiter::Suspend(TaskStateBase& state, std::coroutine_handle<> handle) {
    auto* home = RunnerThread::Current();
    if (!home) {
        return SuspendAnywhere(state, handle);
    }
    Handle = handle;
    Home = home;
    Resume = [](Waiter* self) {
        // This waiter is gone as soon as the coroutine continues, so its members are copied.
        auto* runner = static_cast<CoroutineWaiter*>(self)->Home;
        auto waiting = static_cast<CoroutineWaiter*>(self)->Handle;
        // On its own runner the coroutine continues inside this call. From elsewhere it is posted,
        // and if the runner has ended and refuses it, it continues here rather than never.
        if (RunnerThread::Current() == runner || !runner->Post([waiting] { waiting.resume(); })) {
            waiting.resume();
        }
        runner->Release();
    };
    // Taken before the waiter is linked, because another thread may run Resume, which releases it,
    // before AddWaiter() even returns. When it returns false, Resume won't run, so the reference
    // is given back below.
    home->AddReference();
    if (state.AddWaiter(this)) {
        return true;
    }
    home->Release();
    return false;
}

bool CoroutineWaiter::SuspendAnywhere(TaskStateBase& state, std::coroutine_handle<> handle) {
    Handle = handle;
    Resume = [](Waiter* self) { static_cast<CoroutineWaiter*>(self)->Handle.resume(); };
    return state.AddWaiter(this);
}

// The error is checked first, so a cancellation that carries its own exception throws that one.
// SetCancelled() stores none and gets a plain OperationCanceled.
void TaskStateBase::ThrowUnlessCompleted() const {
    if (_error) {
        std::rethrow_exception(_error);
    }
    if (_status == TaskStatus::Cancelled) {
        throw OperationCanceled();
    }
    if (_status == TaskStatus::Pending) {
        throw InvalidOperationError("The task isn't finished.");
    }
}

// Keeps the first of each kind. Adding a cancellation, then failure A, then failure B makes
// Throw() throw A.
void FirstError::Add(const TaskStateBase& state) {
    if (state.Status() == TaskStatus::Failed && !_error) {
        _error = state.Error();
    } else if (state.Status() == TaskStatus::Cancelled && !_cancellation) {
        _cancellation = state.Error() ? state.Error() : std::make_exception_ptr(OperationCanceled());
    }
}

void FirstError::Throw() const {
    if (_error) {
        std::rethrow_exception(_error);
    }
    if (_cancellation) {
        std::rethrow_exception(_cancellation);
    }
}

// The pointers need to be valid only during this call, as each state gets its own reference here.
Task<std::size_t> Race::Run(std::vector<TaskStateBase*> states, Until until) {
    struct Shared;
    struct Runner : Waiter {
        Shared* Race;
        TaskStateBase* State;
        std::size_t Index;
    };
    struct Shared {
        CompletionSource<std::size_t> Source;
        std::vector<Runner> Runners;
        std::atomic<std::size_t> Left;
        std::atomic<std::size_t> References;
        Until End;

        void OnFinished(Runner& runner) {
            auto status = runner.State->Status();
            if (status != TaskStatus::Completed) {
                Source.TryFail(runner.State->Error() ? runner.State->Error()
                                                     : std::make_exception_ptr(OperationCanceled()));
            } else if (End == Until::FirstFinished || Left.fetch_sub(1) == 1) {
                // With FirstFinished, Left is never touched. With FirstFailure only completed
                // tasks lower it, so it reaches the end only if none has failed, and the index is
                // that of the last to finish. Later calls on the source change nothing.
                Source.TryComplete(runner.Index);
            }
            runner.State->Release();
            // Comes last, since it may delete the object that the runner lies in.
            Release();
        }
        void Release() {
            if (References.fetch_sub(1) == 1) {
                delete this;
            }
        }
    };

    if (states.empty()) {
        // Among no tasks none can fail, so that wait is over at once; a wait for the first to
        // finish would never end.
        return until == Until::FirstFailure ? ReadyTask(std::size_t(0))
                                            : FailedTask<std::size_t>(std::make_exception_ptr(
                                                  ArgumentError("tasks", "There is no task to wait for.")));
    }
    auto* shared = new Shared();
    shared->Left = states.size();
    // One for each task and one for this call: three tasks make 4. Without the extra one, tasks
    // that have already finished could delete shared during the loop below.
    shared->References = states.size() + 1;
    shared->End = until;
    // Sized once, because the states keep the addresses of these elements.
    shared->Runners.resize(states.size());
    auto task = shared->Source.Task();
    for (std::size_t i = 0; i < states.size(); i++) {
        auto& runner = shared->Runners[i];
        runner.Race = shared;
        runner.State = states[i];
        runner.Index = i;
        runner.Resume = [](Waiter* self) {
            auto& finished = *static_cast<Runner*>(self);
            finished.Race->OnFinished(finished);
        };
        runner.State->AddReference();
    }
    // A separate loop, as a runner may be resumed as soon as it is linked. Going in the order
    // given lets the first listed of the finished tasks win.
    for (auto& runner : shared->Runners) {
        if (!runner.State->AddWaiter(&runner)) {
            shared->OnFinished(runner);
        }
    }
    shared->Release();
    return task;
}

}  // namespace Detail

std::size_t LiveCoroutines() {
    return Detail::liveCoroutines.load(std::memory_order_relaxed);
}

Task<> WhenAll(std::vector<Task<>> tasks) {
    Detail::FirstError error;
    for (auto& task : tasks) {
        // Doesn't throw, so a failure doesn't cut short the wait for the tasks after it.
        co_await Detail::SettledAwaiter<void>(task.State());
        error.Add(*task.State().operator->());
    }
    error.Throw();
}

}  // namespace Base
