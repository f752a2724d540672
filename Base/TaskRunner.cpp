/*
 * Runs posted actions one after another on a thread of its own. Post() fills a queue that Work()
 * takes over in whole batches, and Stop() lets the queue run dry before the thread ends. The
 * runner is counted, so it can outlive its TaskRunner while waiters or the thread still need it.
 */
#include "Base/TaskRunner.h"

namespace Base {

namespace Detail {

static thread_local RunnerThread* current = nullptr;

// Never inlined: a coroutine may continue on another thread, where a kept address of this variable would be the wrong
// one.
[[gnu::noinline]] RunnerThread* RunnerThread::Current() {
    return current;
}

RunnerThread::RunnerThread() : _thread([this] { Work(); }) {}

void RunnerThread::Release() {
    if (_references.fetch_sub(1, std::memory_order_acq_rel) == 1) {
        delete this;
    }
}

bool RunnerThread::Post(std::function<void()> action) {
    std::lock_guard lock(_mutex);
    if (_hasEnded) {
        return false;
    }
    _posted.push_back(std::move(action));
    // If more are queued, the thread has been notified already and will take them all together.
    if (_posted.size() == 1) {
        _changed.notify_one();
    }
    return true;
}

void RunnerThread::Stop() {
    std::thread thread;
    {
        std::lock_guard lock(_mutex);
        _isStopping = true;
        thread.swap(_thread);
        _changed.notify_one();
    }
    if (!thread.joinable()) {
        return;
    }
    // A thread can't join itself, so when an action stops its own runner, Work() finishes alone.
    if (current == this) {
        thread.detach();
    } else {
        thread.join();
    }
}

void RunnerThread::Work() {
    current = this;
    std::vector<std::function<void()>> actions;
    std::unique_lock lock(_mutex);
    while (true) {
        _changed.wait(lock, [this] { return !_posted.empty() || _isStopping; });
        // An empty queue here means stopping. The flag is set under the same lock, so whatever
        // Post() accepted has run.
        if (_posted.empty()) {
            _hasEnded = true;
            break;
        }
        actions.swap(_posted);
        // Actions may call Post(), which takes this lock.
        lock.unlock();
        for (auto& action : actions) {
            RunReporting(action);
            // Frees what the action holds before the next one runs.
            action = nullptr;
        }
        actions.clear();
        lock.lock();
    }
    lock.unlock();
    current = nullptr;
    // May delete this, so the mutex is unlocked before and nothing follows.
    Release();
}

}  // namespace Detail

Task<> TaskRunner::GiveWay() {
    if (auto* thread = Detail::RunnerThread::Current()) {
        try {
            co_await Detail::Turn({}, thread);
        } catch (const OperationCanceled&) {
        }
    }
}

TaskRunner::~TaskRunner() {
    _thread->Stop();
    _thread->Release();
}

}  // namespace Base
