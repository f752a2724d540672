#pragma once

namespace Kavo::Core {

// Holds the lock of the store or of its database; a thread may hold any number of them, each any number of times. No
// handler runs under one: errors are reported and events raised when the thread has released the last, so handlers are
// free to use the store or to wait for a thread that does. The object that is locked may be gone when the lock has
// ended: it ends last.
class StorageLock {
public:
    explicit StorageLock(std::recursive_mutex& mutex);
    ~StorageLock();
    StorageLock(const StorageLock&) = delete;
    StorageLock& operator=(const StorageLock&) = delete;

    // At once when this thread holds no lock. An error of the action goes to ReportUnhandled.
    static void AfterRelease(std::function<void()> action);
    // ErrorHandler::Report after the release.
    static void Report(Error error, std::string message, std::exception_ptr exception = nullptr);

private:
    std::recursive_mutex& _mutex;
};

}  // namespace Kavo::Core
