#pragma once

#include "Base/Task.h"
#include "Base/Threads.h"

namespace Base {

// What a task has come to once the workers are done:
//
//     EXPECT_THROW(Settle(storage->StoreDataAsync("key", 1)).Rethrow(), IoError);
template <class T>
Outcome<T> Settle(const Task<T>& task) {
    Workers::WaitUntilQuiet();
    return Outcome<T>(task.State());
}

}  // namespace Base
