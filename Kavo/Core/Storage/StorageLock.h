#pragma once

namespace Kavo::Core {

// Holds the lock of the store or of its database. A thread may hold any number of them, each any number of times. No
// handler runs under a lock: errors are reported and events raised when the thread has released the last one, so
// handlers are free to use the store or to wait for a thread that does. They may also destroy the object that was
// locked, so don't use it after the lock's end.
class StorageLock {
public:
    explicit StorageLock(std::recursive_mutex& mutex);
    ~StorageLock();
    StorageLock(const StorageLock&) = delete;
    StorageLock& operator=(const StorageLock&) = delete;

    // Runs the action when this thread has released its last lock, or at once if it holds none. An error of the action
    // goes to ReportUnhandled.
    static void AfterRelease(std::function<void()> action);
    // Calls ErrorHandler::Report after the release.
    static void Report(Error error, std::string message, std::exception_ptr exception = nullptr);

private:
    std::recursive_mutex& _mutex;
};

}  // namespace Kavo::Core
