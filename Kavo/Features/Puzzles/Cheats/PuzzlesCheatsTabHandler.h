/*
 * Declares the cheat tab for puzzles. The registry goes straight to the base class, while the
 * other services are Lazy and are first used when a button is pressed, so that building the tab
 * doesn't need them yet.
 */
#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Features/Puzzles/PuzzlesRunService.h"

namespace Kavo::Features::Puzzles {

class PuzzlesCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    // Each press sets the content of this same id again before claiming it, so no new ids pile up.
    static constexpr auto CheatRewardId = "cheat_puzzle_tokens";

    PuzzlesCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Lazy<SkuSystem::IRewardClaimService> rewardClaim,
                            Lazy<SkuSystem::IRewardsRegistry> rewards, Lazy<SkuSystem::IBalanceContext> balanceContext,
                            Lazy<IPuzzlesRunService> run)
        : BaseCheatsTabHandler(std::move(registry)),
          _rewardClaim(std::move(rewardClaim)),
          _rewards(std::move(rewards)),
          _balanceContext(std::move(balanceContext)),
          _run(std::move(run)) {}

private:
    std::string TabId() const override { return "Puzzles"; }
    int TabPriority() const override { return 10; }
    void BuildContent() override;

    Lazy<SkuSystem::IRewardClaimService> _rewardClaim;
    Lazy<SkuSystem::IRewardsRegistry> _rewards;
    Lazy<SkuSystem::IBalanceContext> _balanceContext;
    Lazy<IPuzzlesRunService> _run;
};

}  // namespace Kavo::Features::Puzzles
