#include "Kavo/Core/UnitOfWork/TransactionsFacade.h"

namespace Kavo::Core::TransactionsFacade {

Task<bool> Detail::ExecuteOrRollBackAsync(std::vector<Ref<ITaskUnitOfWork>> unitsOfWork, CancellationToken token) {
    auto transaction = Make<CompositeUnitOfWork>(std::move(unitsOfWork));
    // The token is looked at when every creation has ended: only then can all be disposed.
    if (co_await transaction->ExecuteAsync() && !token.IsCancelled()) {
        co_return true;
    }
    co_await transaction->RollbackAsync();
    co_return false;
}

}  // namespace Kavo::Core::TransactionsFacade
