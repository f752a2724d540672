#pragma once

#include <thread>

#include "Base/Task.h"

namespace Base {

// Blocks until the task has finished, and gives what it has come to: for what ends on a TaskRunner, which is no open
// work that Settle() would wait for.
template <class T>
Outcome<T> Join(const Task<T>& task) {
    while (!task.IsFinished()) {
        // Other tests need the processor.
        std::this_thread::sleep_for(std::chrono::microseconds(50));
    }
    return Outcome<T>(task.State());
}

}  // namespace Base
