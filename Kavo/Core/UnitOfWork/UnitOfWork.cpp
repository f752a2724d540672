/*
 * Runs work and keeps its outcome as a state, from which ExecuteAsync answers and RollbackAsync
 * decides whether it may run. Errors and cancellations of the body become the answer false. The
 * composite starts all its members before it waits for them.
 */
#include "Kavo/Core/UnitOfWork/UnitOfWork.h"

namespace Kavo::Core {

static const ClassLogger Log("UnitOfWork");

Task<> UnitOfWork::RunBodyAsync() {
    co_await _body();
    // Work without a check counts as valid. A check that throws makes the execution fail, just as
    // the body would.
    _state = !_isResultValid || _isResultValid() ? TransactionState::ExecutedSuccess : TransactionState::ExecutedFailed;
}

Task<bool> UnitOfWork::ExecuteAsync() {
    _state = TransactionState::Executing;
    auto outcome = co_await Settled(RunBodyAsync());
    if (!outcome.IsCompleted()) {
        _state = TransactionState::ExecutedFailed;
        if (outcome.IsCancelled()) {
            Log->Info("UnitOfWork execution was canceled.");
        } else {
            ErrorHandler::Report(Errors::UnitOfWork::ExecutionFailedError, "UnitOfWork execution exception.",
                                 outcome.Error());
        }
    }
    co_return _state == TransactionState::ExecutedSuccess;
}

Task<> UnitOfWork::RollbackAsync() {
    if (_state == TransactionState::RolledBack) {
        co_return;
    }
    if (_state == TransactionState::Executing) {
        throw InvalidOperationError("Work that still runs can't be rolled back.");
    }
    _state = TransactionState::RollingBack;
    co_await _rollback();
    _state = TransactionState::RolledBack;
}

Task<bool> CompositeUnitOfWork::ExecuteAsync() {
    std::vector<Task<bool>> running;
    for (const auto& unitOfWork : _unitsOfWork) {
        running.push_back(unitOfWork->ExecuteAsync());
    }
    auto answers = co_await WhenAll(std::move(running));
    // Without members the answer is true.
    co_return std::ranges::all_of(answers, std::identity());
}

Task<> CompositeUnitOfWork::RollbackAsync() {
    std::vector<Task<>> running;
    // Members that failed are rolled back too, so a rollback has to cope with work that came to
    // nothing.
    for (const auto& unitOfWork : _unitsOfWork) {
        running.push_back(unitOfWork->RollbackAsync());
    }
    return WhenAll(std::move(running));
}

}  // namespace Kavo::Core
