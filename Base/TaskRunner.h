#pragma once

#include <condition_variable>
#include <thread>

#include "Base/Threads.h"

namespace Base {

namespace Detail {

// The thread of a TaskRunner. A coroutine that is suspended on it holds a counted reference to it, and may outlive the
// runner.
class RunnerThread {
public:
    // The thread that the caller runs on, or null if that isn't a TaskRunner's.
    static RunnerThread* Current();

    // Starts the thread, which holds a reference of its own.
    RunnerThread();
    void AddReference() { _references.fetch_add(1, std::memory_order_relaxed); }
    void Release();

    // False once the thread has ended; the action is dropped then.
    bool Post(std::function<void()> action);
    void Stop();
    bool IsStopping() const { return _isStopping.load(std::memory_order_acquire); }

private:
    ~RunnerThread() = default;
    void Work();

    std::mutex _mutex;
    std::condition_variable _changed;
    std::vector<std::function<void()>> _posted;
    std::atomic<std::uint32_t> _references = 2;
    std::atomic<bool> _isStopping = false;
    bool _hasEnded = false;
    std::thread _thread;  // last, as the thread uses the other members at once
};

}  // namespace Detail

// A thread for state that then needs no lock. Functions start in the order of arrival and interleave only where they
// await. After an await they continue on this thread, no matter who completed or cancelled it. A function leaves the
// thread with `co_await MainThread()`. Frames of a stepped run don't wait for HTTP exchanges that begin here.
class TaskRunner : public Object {
public:
    TaskRunner() : _thread(new Detail::RunnerThread()) {}
    ~TaskRunner() override;

    // Whether the caller runs on any TaskRunner.
    static bool IsRunner() { return Detail::RunnerThread::Current() != nullptr; }
    // Whether the caller runs on this one.
    bool IsCurrent() const { return Detail::RunnerThread::Current() == _thread; }

    // The function's outcome, or what its task comes to. Cancelled before its turn, it never runs.
    template <class TFunction>
    Task<Detail::ResultOf<TFunction>> Run(TFunction function, CancellationToken token = {}) {
        co_await Detail::Turn(std::move(token), _thread);
        if constexpr (std::is_same_v<std::invoke_result_t<TFunction&>, Detail::ResultOf<TFunction>>) {
            co_return function();
        } else {
            co_return co_await function();
        }
    }

    // For loops that may run for a long time: lets the other functions on the caller's runner have their turn. If the
    // caller isn't on a runner, or that has stopped, it continues at once.
    static Task<> GiveWay();

    // Functions that have not begun end as cancelled. Waits for the function that is running to return or to await,
    // unless this is called on the runner's own thread. A coroutine whose awaited task completes afterwards continues
    // on the thread that completes it.
    void Stop() { _thread->Stop(); }
    void Dispose() override { Stop(); }

private:
    Detail::RunnerThread* const _thread;
};

}  // namespace Base
