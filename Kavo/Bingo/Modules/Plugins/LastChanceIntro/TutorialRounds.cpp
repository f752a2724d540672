#include "Kavo/Bingo/Modules/Plugins/LastChanceIntro/TutorialRounds.h"

#include "Kavo/Bingo/Modules/Basis/RoundLastChance/RoundLastChancePanelView.h"
#include "Kavo/Core/ErrorHandling/ErrorHandler.h"

namespace Kavo::Bingo::LastChanceIntro {

std::vector<Ref<BingoCards::ICardCell>> GetOneToGoCells(
    const LastChanceCannon::IBingoOneToGoOpportunityChecker& checker, const BingoCards::BingoCardList& cards,
    Round::IRoundDataService& roundData) {
    std::vector<Ref<BingoCards::ICardCell>> cells;
    for (const auto& card : cards) {
        if (card->RemainingBingoCount() > 0) {
            for (const auto& cell : checker.CheckBingo(*card, roundData.GetBingoPatternsForCard(card->Id()))) {
                cells.push_back(card->CellsByIndexes().at(cell.CellIndex));
            }
        }
    }
    return cells;
}

Handle<RoundLastChance::LastChanceButtonView> FindActivityButton(const Room::IRoomLayoutView& layout,
                                                                 RoundLastChance::RoundLastChanceActivitySlotId slotId,
                                                                 const ActivityButtonErrors& errors) {
    const auto panel =
        layout.BottomPanelPlaceholder()->Owner().FindInChildren<RoundLastChance::RoundLastChancePanelView>(true);
    if (!panel) {
        ErrorHandler::Report(errors.NoPanel.Code, errors.NoPanel.Message);
        return nullptr;
    }
    const auto slot = panel->GetActivitySlot(slotId);
    auto button = slot ? slot->FindInChildren<RoundLastChance::LastChanceButtonView>(true) : nullptr;
    if (!button) {
        ErrorHandler::Report(errors.NoButton.Code, errors.NoButton.Message);
    }
    return button;
}

}  // namespace Kavo::Bingo::LastChanceIntro
