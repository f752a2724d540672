/*
 * Plays the character's charge forward along a chain, on local copies of step and cycle, so the
 * service itself doesn't change. Each open cell with the character's letter is one step and adds
 * one count, whose key depends on how full the charge is then.
 */
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/CharacterChargeScoreProvider.h"

#include "Kavo/Bingo/Common/BingoUtils.h"

namespace Kavo::Bingo::LastChanceCannon {

void CharacterChargeScoreProvider::CollectCounts(const BingoCardList& cards, const ICardCell&, const PatternsByCard&,
                                                 const DaubChain& chain, std::vector<CellScoreCount>& output) const {
    const auto& info = _characterInfoProvider->InfoModel();
    if (!info || !info->ShouldCharge) {
        return;
    }
    auto letter = _chargeService->BingoLetter();
    int step = _chargeService->CurrentStep();
    int cycle = _chargeService->CurrentCycleIndex();
    int stepsToCharge = _chargeService->GetStepsToCharge(cycle);
    for (const auto& data : chain) {
        const auto* cell = FindOpenCell(cards, data);
        if (!cell || stepsToCharge <= 0 || !Text::EqualsIgnoreCase(BingoUtils::GetBallLetter(cell->Number()), letter)) {
            continue;
        }
        auto key = CellScoreKey::CharacterChargeBase;
        // With 5 steps to charge, step 3 becomes 4, one before; the next completes the charge and
        // leaves step 0 for the following cycle, which may need another number of steps.
        if (++step >= stepsToCharge) {
            key = CellScoreKey::CharacterChargeComplete;
            step -= stepsToCharge;
            stepsToCharge = _chargeService->GetStepsToCharge(++cycle);
        } else if (step == stepsToCharge - 1) {
            key = CellScoreKey::CharacterChargeOneBefore;
        }
        output.push_back({key, 1});
    }
}

}  // namespace Kavo::Bingo::LastChanceCannon
