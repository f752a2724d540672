#include "Base/Threads.h"

#include <semaphore.h>

#include <condition_variable>
#include <deque>
#include <thread>

#include "Base/TaskRunner.h"
#include "Base/ThreadChecks.h"

namespace Base {

namespace {

struct MainState {
    std::mutex Mutex;
    std::vector<std::function<void()>> Posted;
    std::atomic<std::thread::id> Thread;  // none while no loop runs
};

// Never destroyed: other threads may post while the process ends.
MainState& Main() {
    static auto& state = *new MainState();
    return state;
}

class WorkerPool {
public:
    WorkerPool() { ::sem_init(&_queued, 0, 0); }

    void Post(std::function<void()> action) {
        std::lock_guard lock(_mutex);
        _open++;
        _queue.push_back(std::move(action));
        if (_queue.size() > _idle && _threads < ThreadCount) {
            _threads++;
            std::thread([this] { Work(); }).detach();
        }
        ::sem_post(&_queued);
    }

    void Open() {
        std::lock_guard lock(_mutex);
        _open++;
    }

    void Close() {
        std::lock_guard lock(_mutex);
        if (--_open == 0) {
            _quiet.notify_all();
        }
    }

    void WaitUntilQuiet() {
        if (isWorker) {
            throw InvalidOperationError("A worker can't wait for its own work to end.");
        }
        std::unique_lock lock(_mutex);
        if (!_quiet.wait_for(lock, std::chrono::minutes(1), [this] { return _open == 0; })) {
            throw TimeoutError("Work on other threads does not end. Does it wait for the main thread?");
        }
    }

    bool IsQuiet() {
        std::lock_guard lock(_mutex);
        return _open == 0;
    }

private:
    static constexpr std::size_t ThreadCount = 4;

    void Work() {
        isWorker = true;
        std::unique_lock lock(_mutex);
        while (true) {
            _idle++;
            lock.unlock();
            while (::sem_wait(&_queued) != 0) {
                // A signal has interrupted the wait.
            }
            lock.lock();
            _idle--;
            auto action = std::move(_queue.front());
            _queue.pop_front();
            lock.unlock();
            RunReporting(action);
            action = nullptr;
            lock.lock();
            if (--_open == 0) {
                _quiet.notify_all();
            }
        }
    }

    static thread_local bool isWorker;

    std::mutex _mutex;
    // Counts the functions in the queue. A condition variable won't do: where several threads wait for one, glibc
    // before 2.41 may lose the call that wakes one of them, and work would lie there until more comes.
    ::sem_t _queued;
    std::condition_variable _quiet;
    std::deque<std::function<void()>> _queue;
    std::size_t _open = 0;
    std::size_t _idle = 0;
    std::size_t _threads = 0;
};

thread_local bool WorkerPool::isWorker = false;

// Never destroyed, because its threads run until the process is gone.
WorkerPool& Pool() {
    static auto& pool = *new WorkerPool();
    return pool;
}

}  // namespace

void MainQueue::Begin() {
    std::thread::id none;
    if (!Main().Thread.compare_exchange_strong(none, std::this_thread::get_id())) {
        throw InvalidOperationError("There is a main thread already.");
    }
}

void MainQueue::RunPosted() {
    std::vector<std::function<void()>> posted;
    {
        std::lock_guard lock(Main().Mutex);
        posted.swap(Main().Posted);
    }
    for (auto& action : posted) {
        RunReporting(action);
        action = nullptr;
    }
}

void MainQueue::End() {
    RunPosted();
    Main().Thread = std::thread::id();
    // Runs what was posted in between.
    RunPosted();
}

bool MainQueue::IsMainThread() {
    auto thread = Main().Thread.load();
    return thread == std::thread::id() || thread == std::this_thread::get_id();
}

void ThrowOnOtherThreads() {
    if (!MainQueue::IsMainThread()) [[unlikely]] {
        throw InvalidOperationError("Only the main thread may do this. Is there a co_await MainThread() missing?");
    }
}

void PostToMain(std::function<void()> action) {
    std::lock_guard lock(Main().Mutex);
    Main().Posted.push_back(std::move(action));
}

void Detail::Turn::await_suspend(std::coroutine_handle<> handle) {
    auto turn = std::make_shared<CompletionSource<>>();
    _turn = turn->Task().State();
    SuspendAnywhere(*_turn.operator->(), handle);
    // Copied, because once the callback is registered, the coroutine may continue elsewhere and destroy this awaiter.
    auto token = _token;
    auto* runner = _runner;
    auto cancelling = std::make_shared<Subscription>(token.Register([turn] { turn->TryCancel(); }));
    if (!runner) {
        Workers::Post([turn = std::move(turn), cancelling = std::move(cancelling)] { turn->TryComplete(); });
        return;
    }
    // If the runner refuses or drops the function, the source is destroyed without an outcome, which cancels the wait.
    runner->Post([turn = std::move(turn), cancelling = std::move(cancelling), runner] {
        if (!runner->IsStopping()) {
            turn->TryComplete();
        }
    });
}

void Workers::Post(std::function<void()> action) {
    Pool().Post(std::move(action));
}

void Workers::WaitUntilQuiet() {
    Pool().WaitUntilQuiet();
}

bool Workers::IsQuiet() {
    return Pool().IsQuiet();
}

OpenWork::OpenWork() {
    Pool().Open();
}

void OpenWork::End() {
    if (std::exchange(_isOpen, false)) {
        Pool().Close();
    }
}

}  // namespace Base
