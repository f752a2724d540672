#pragma once

#include <coroutine>
#include <functional>
#include <type_traits>
#include <utility>

#include "Base/Cancellation.h"
#include "Base/Task.h"

namespace Base {

// What was posted to the main thread. The frame loop runs it before each frame's updates, in order of posting. While no
// loop runs, every thread counts as the main one.
class MainQueue {
public:
    // The calling thread becomes the main one; its frame loop calls RunPosted() from now on.
    static void Begin();
    // What is posted meanwhile waits for the next frame. Errors go to ReportUnhandled.
    static void RunPosted();
    // Runs what is left. Call it when the workers are quiet: what comes later finds no main thread.
    static void End();

    static bool IsMainThread();
};

// Always before the next frame's updates, never at once.
void PostToMain(std::function<void()> action);

namespace Detail {

struct MainThreadAwaiter {
    bool await_ready() const { return MainQueue::IsMainThread(); }
    void await_suspend(std::coroutine_handle<> handle) const {
        PostToMain([handle] { handle.resume(); });
    }
    void await_resume() const {}
};

template <class T>
struct Flat {
    using Type = T;
};
template <class T>
struct Flat<Task<T>> {
    using Type = T;
};
// The type that a function returns; for a function that returns a task, the type of the task's result.
template <class TFunction>
using ResultOf = typename Flat<std::invoke_result_t<TFunction&>>::Type;

// Continues on a worker, or on the given runner. If it is cancelled first, the wait ends at once.
class Turn : public CoroutineWaiter {
public:
    explicit Turn(CancellationToken token, RunnerThread* runner = nullptr)
        : _token(std::move(token)), _runner(runner) {}
    bool await_ready() const {
        _token.ThrowIfCancelled();
        return false;
    }
    void await_suspend(std::coroutine_handle<> handle);
    void await_resume() const { _turn->ThrowUnlessCompleted(); }

private:
    CancellationToken _token;
    RunnerThread* _runner;
    StateRef<void> _turn;
};

}  // namespace Detail

// `co_await MainThread()` continues on the main thread: at once if the caller is already there, otherwise before the
// next frame's updates.
inline Detail::MainThreadAwaiter MainThread() {
    return {};
}

// Runs the function on the main thread and returns its outcome. If it is cancelled before its turn, the function never
// runs.
template <class TFunction>
Task<Detail::ResultOf<TFunction>> RunOnMain(TFunction function, CancellationToken token = {}) {
    token.ThrowIfCancelled();
    co_await MainThread();
    token.ThrowIfCancelled();
    if constexpr (std::is_same_v<std::invoke_result_t<TFunction&>, Detail::ResultOf<TFunction>>) {
        co_return function();
    } else {
        co_return co_await function();
    }
}

// Four threads for functions that block: files, compression, uploads. None of them may block until another one has run.
class Workers {
public:
    // Runs the function on a worker and returns its outcome. If it is cancelled before its turn, the function never
    // runs.
    template <class TFunction>
    static Task<Detail::ResultOf<TFunction>> Run(TFunction function, CancellationToken token = {}) {
        co_await Detail::Turn(std::move(token));
        if constexpr (std::is_same_v<std::invoke_result_t<TFunction&>, Detail::ResultOf<TFunction>>) {
            co_return function();
        } else {
            co_return co_await function();
        }
    }
    // Runs an action on a worker, to complete there what others await. Errors go to ReportUnhandled.
    static void Post(std::function<void()> action);

    // Blocks until no work is open, so that a stepped test sees an answer in the same frame on every machine. Throws a
    // TimeoutError after a minute, because then some work is waiting for the calling thread.
    static void WaitUntilQuiet();
    static bool IsQuiet();
};

// Open work besides the functions of the workers, for which WaitUntilQuiet() waits, too: an exchange with a server.
// Pass its result to Workers::Post before you end it, or everything seems quiet in between.
class OpenWork {
public:
    OpenWork();
    OpenWork(OpenWork&& other) noexcept : _isOpen(std::exchange(other._isOpen, false)) {}
    OpenWork& operator=(OpenWork&& other) noexcept {
        std::swap(_isOpen, other._isOpen);
        return *this;
    }
    ~OpenWork() { End(); }
    void End();

private:
    bool _isOpen = true;
};

}  // namespace Base
