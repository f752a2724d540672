/*
 * Sets a balance through the balance service while a context named "Cheats" exists, which marks
 * where the change comes from.
 */
#pragma once

#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"

namespace Kavo::Cheats {

// Sets balances, and tells analytics that cheats have done it.
class CheatBalances final : public Object {
public:
    CheatBalances(Ref<Features::SkuSystem::IBalanceService> balances, Ref<Features::SkuSystem::IBalanceContext> context)
        : _balances(std::move(balances)), _context(std::move(context)) {}

    void Set(SkuId sku, std::int32_t amount) {
        // Kept in a named local so that it lives until Set returns. As a temporary it would be
        // gone before the balance changes.
        const auto context = _context->CreateContext("Cheats", Features::SkuSystem::BalanceMovementConsts::ActionUse);
        _balances->Set(sku, amount);
    }

private:
    Ref<Features::SkuSystem::IBalanceService> _balances;
    Ref<Features::SkuSystem::IBalanceContext> _context;
};

}  // namespace Kavo::Cheats
