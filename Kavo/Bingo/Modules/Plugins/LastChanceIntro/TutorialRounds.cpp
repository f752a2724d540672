/*
 * Finds the cells that are one daub short of a bingo, looks up an activity's button in the last
 * chance's panel, and shows a tooltip that goes away when that button is clicked. Nothing is kept
 * between calls. FindActivityButton may return null, while ShowTooltipAsync uses its button at
 * once, so the handle has to be tested in between.
 */
#include "Kavo/Bingo/Modules/Plugins/LastChanceIntro/TutorialRounds.h"

#include "Kavo/Bingo/Modules/Basis/RoundLastChance/RoundLastChancePanelView.h"
#include "Kavo/Core/ErrorHandling/ErrorHandler.h"
#include "Kavo/Core/UI/Tooltips/TooltipView.h"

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
    // A missing slot and a slot without a button both end in the NoButton report. NoPanel is kept
    // for the case above.
    auto button = slot ? slot->FindInChildren<RoundLastChance::LastChanceButtonView>(true) : nullptr;
    if (!button) {
        ErrorHandler::Report(errors.NoButton.Code, errors.NoButton.Message);
    }
    return button;
}

Task<> ShowTooltipAsync(Task<InstanceResource> loading, Handle<RoundLastChance::LastChanceButtonView> button,
                        CancellationToken token) {
    bool isWanted = true;
    Handle<TooltipView> view;
    // The subscription comes before the wait for the loading, so an early click counts too: it
    // clears isWanted, and the tooltip is never shown. A later click finds view set and hides it,
    // which ends the wait below. The lambda refers to isWanted and view, so both must be declared
    // before clicked and outlive it.
    auto clicked = button->Clicked.Subscribe([&] {
        isWanted = false;
        if (view) {
            view->Hide();
        }
    });
    auto tooltip = co_await std::move(loading);
    token.ThrowIfCancelled();
    if (tooltip && isWanted) {
        view = tooltip->FindInChildren<TooltipView>(true);
        co_await view->ShowAndWaitUntilHiddenAsync(token);
    }
}

}  // namespace Kavo::Bingo::LastChanceIntro
