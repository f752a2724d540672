#pragma once

#include <thread>

#include "Base/Task.h"

namespace Base {

// Blocks until the task has finished, and returns its outcome. For tasks that end on a TaskRunner: they are no open
// work, so Settle() wouldn't wait for them.
template <class T>
Outcome<T> Join(const Task<T>& task) {
    while (!task.IsFinished()) {
        // Other tests need the processor.
        std::this_thread::sleep_for(std::chrono::microseconds(50));
    }
    return Outcome<T>(task.State());
}

}  // namespace Base
