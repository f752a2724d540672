/*
 * Counts the locks that each thread holds and queues actions per thread until that count is back
 * at zero.
 */
#include "Kavo/Core/Storage/StorageLock.h"

namespace Kavo::Core {

static thread_local int heldByThread = 0;
static thread_local std::vector<std::function<void()>>* waiting = nullptr;

StorageLock::StorageLock(std::recursive_mutex& mutex) : _mutex(mutex) {
    _mutex.lock();
    heldByThread++;
}

StorageLock::~StorageLock() {
    // Unlocked before any action runs, and no member is touched afterwards, since an action may
    // destroy the owner of the mutex.
    _mutex.unlock();
    if (--heldByThread > 0 || !waiting) {
        return;
    }
    // The list is detached first. An action that takes a lock and queues more then fills a new
    // list, not the one being walked.
    const std::unique_ptr<std::vector<std::function<void()>>> actions(std::exchange(waiting, nullptr));
    for (auto& action : *actions) {
        RunReporting(action);
    }
}

void StorageLock::AfterRelease(std::function<void()> action) {
    if (heldByThread == 0) {
        RunReporting(action);
        return;
    }
    if (!waiting) {
        waiting = new std::vector<std::function<void()>>();
    }
    waiting->push_back(std::move(action));
}

void StorageLock::Report(Error error, std::string message, std::exception_ptr exception) {
    AfterRelease([error, message = std::move(message), exception = std::move(exception)] {
        ErrorHandler::Report(error, message, exception);
    });
}

}  // namespace Kavo::Core
