/*
 * Turns balance changes into analytics events. From Initialize() to Dispose() the tracker listens
 * to the balance service, and for an item that has an owner it joins the change with the current
 * balance context. That works even for changes committed late, because the balance service enters
 * the caller's context again while it raises the event.
 */
#pragma once

#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/SkuRegistry.h"

namespace Kavo::Features::SkuSystem {

struct BalanceMovementEventData {
    static constexpr auto EventName = "BALANCE_MOVEMENT";

    std::int32_t SkuId = 0;
    std::string Source;
    std::string Action;
    // Empty when the context was created without any data.
    std::optional<std::string> SourceId;
    std::int64_t BalanceBefore = 0;
    std::int64_t BalanceAfter = 0;
};
// Lists the fields for reflection, so a new field has to be added here, too.
BOOST_DESCRIBE_STRUCT(BalanceMovementEventData, (), (SkuId, Source, Action, SourceId, BalanceBefore, BalanceAfter))

// Reports every change of a balance to analytics, with its reason. Changes without a balance context aren't reported.
class BalanceMovementTracker final : public Object, public IInitializable {
public:
    BalanceMovementTracker(Ref<IBalanceService> balances, Ref<SkuRegistry> registry, Ref<IAnalyticsSender> analytics,
                           Ref<IBalanceContext> context)
        : _balances(std::move(balances)),
          _registry(std::move(registry)),
          _analytics(std::move(analytics)),
          _context(std::move(context)) {}

    void Initialize() override;
    void Dispose() override { _balanceChanged.Reset(); }

private:
    void OnBalanceChanged(SkuId skuId, int before, int after);

    Ref<IBalanceService> _balances;
    Ref<SkuRegistry> _registry;
    Ref<IAnalyticsSender> _analytics;
    Ref<IBalanceContext> _context;
    Subscription _balanceChanged;
};

}  // namespace Kavo::Features::SkuSystem
