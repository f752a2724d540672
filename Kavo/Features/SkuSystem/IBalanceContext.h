#pragma once

namespace Kavo::Features::SkuSystem {

// Names of actions and source ids that several features use.
namespace BalanceMovementConsts {
inline constexpr auto ActionClaimRewards = "Claim Rewards";
inline constexpr auto ActionBuyItem = "Buy Item";
inline constexpr auto ActionConsume = "Consume";
inline constexpr auto ActionMilestoneComplete = "Milestone Complete";
inline constexpr auto ActionUse = "Use";
inline constexpr auto ActionPurchase = "Purchase";
inline constexpr auto ActionRefund = "Refund";
inline constexpr auto SourceIdTbd = "TBD";
inline constexpr auto SourceIdFtue = "FTUE";
}  // namespace BalanceMovementConsts

// Why balances change.
struct BalanceMovementScope {
    std::string Source;
    std::string Action;
    std::optional<std::string> SourceId;
};

// Tells analytics why a balance changed, and the store how to call the transaction. Whoever changes balances creates
// one context around everything that he does:
//
//     auto context = _balanceContext->CreateContext("Quest", BalanceMovementConsts::ActionMilestoneComplete, questId);
//     _rewardClaim->Claim(rewardId);
//
// Never hold it across an await: changes by others would seem to be yours.
class IBalanceContext {
public:
    virtual ~IBalanceContext() = default;

    // The context holds until the subscription ends. The values, joined by "_", tell which quest, round or offer has
    // changed the balances.
    template <class... TData>
    [[nodiscard]] Subscription CreateContext(std::string source, std::string action, const TData&... contextData) {
        std::optional<std::string> sourceId;
        ((sourceId = (sourceId ? *sourceId + "_" : "") + Text::From(contextData)), ...);
        return Enter({std::move(source), std::move(action), std::move(sourceId)});
    }
    [[nodiscard]] virtual Subscription Enter(BalanceMovementScope scope) = 0;
    // The context entered last; empty when there is none.
    virtual std::optional<BalanceMovementScope> TryGetCurrent() const = 0;
};

}  // namespace Kavo::Features::SkuSystem
