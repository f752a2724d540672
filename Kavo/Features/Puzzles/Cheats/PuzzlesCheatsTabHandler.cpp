/*
 * Fills the tab with two buttons: one sets 500 tokens as the content of a fixed reward before
 * claiming it, because Claim() gets only the id, and the other resets the run.
 */
#include "Kavo/Features/Puzzles/Cheats/PuzzlesCheatsTabHandler.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::Puzzles {

void PuzzlesCheatsTabHandler::BuildContent() {
    AddButton("Add 500 Puzzle Tokens", [this] {
        const auto context = _balanceContext->CreateContext("Cheats", SkuSystem::BalanceMovementConsts::ActionUse);
        _rewards->SetRewardContent(CheatRewardId, {.Skus = {SkuExtensions::Create(SkuId::PuzzlesToken, 500)}});
        _rewardClaim->Claim(std::string(CheatRewardId));
    });
    AddButton("Reset Puzzles", [this] { _run->ResetState(); });
}

}  // namespace Kavo::Features::Puzzles
