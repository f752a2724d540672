/*
 * Lets the first caller dispose the target, and passes the outcome, even a failure, to everybody
 * through one completion source.
 */
#include "Libraries/Corbel.V6/Threading/DisposableAsyncObject.h"

namespace Corbel::V6 {

Task<> DisposableAsyncObject::DisposeAsync() {
    // The exchange returns false to exactly one caller, even if several threads arrive together.
    if (!_isDisposing.exchange(true)) {
        std::exception_ptr error;
        try {
            co_await _target->DisposeAsync();
        } catch (...) {
            error = std::current_exception();
        }
        if (error) {
            _disposed.TryFail(error);
        } else {
            _disposed.TryComplete();
        }
    }
    co_await _disposed.Task();
}

}  // namespace Corbel::V6
