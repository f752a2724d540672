#pragma once

#include "Kavo/Core/Utility/DisposeAll.h"

namespace Kavo::Core {

// Work that can be undone. It tells whether it succeeded; a failure is reported, not thrown.
class ITaskUnitOfWork {
public:
    virtual ~ITaskUnitOfWork() = default;
    virtual Task<bool> ExecuteAsync() = 0;
    virtual Task<> RollbackAsync() = 0;
};

// The body succeeds when it ends without an error and its result is valid. Rolling back runs once; it is an error while
// the body runs.
class UnitOfWork : public Object, public ITaskUnitOfWork {
public:
    UnitOfWork(std::function<Task<>()> body, std::function<Task<>()> rollback,
               std::function<bool()> isResultValid = nullptr)
        : _body(std::move(body)), _rollback(std::move(rollback)), _isResultValid(std::move(isResultValid)) {}

    Task<bool> ExecuteAsync() override;
    Task<> RollbackAsync() override;

private:
    enum class TransactionState : std::uint8_t {
        Created,
        Executing,
        ExecutedFailed,
        ExecutedSuccess,
        RollingBack,
        RolledBack,
    };

    Task<> RunBodyAsync();

    std::function<Task<>()> _body;
    std::function<Task<>()> _rollback;
    std::function<bool()> _isResultValid;
    TransactionState _state = TransactionState::Created;
};

// Runs its members side by side, each to its end, and succeeds when all do.
class CompositeUnitOfWork : public Object, public ITaskUnitOfWork {
public:
    explicit CompositeUnitOfWork(std::vector<Ref<ITaskUnitOfWork>> unitsOfWork)
        : _unitsOfWork(std::move(unitsOfWork)) {}

    Task<bool> ExecuteAsync() override;
    Task<> RollbackAsync() override;

private:
    std::vector<Ref<ITaskUnitOfWork>> _unitsOfWork;
};

}  // namespace Kavo::Core
