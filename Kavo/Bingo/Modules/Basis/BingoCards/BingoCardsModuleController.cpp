/*
 * Turns the data of a round into cards and takes the player out of the round when that fails. The
 * round is checked first, then each card becomes a model, and the models go to the layout
 * controller, whose end is awaited. An error on the way comes out of the task and ends in the
 * request to exit.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/BingoCardsModuleController.h"

#include "Kavo/Bingo/Modules/Basis/BingoCards/Controllers/BingoCardsLayoutController.h"

namespace Kavo::Bingo::BingoCards {

static const ClassLogger Log("BingoCardsModuleController");

void BingoCardsModuleController::OnStart() {
    Room::ModuleControllerBase::OnStart();
    UntilStopped(
        _roomEventBus->Subscribe<Room::RoundDataLoadedEvent>(this, &BingoCardsModuleController::OnRoundDataLoaded));
}

void BingoCardsModuleController::OnRoundDataLoaded(const Room::RoundDataLoadedEvent& event) {
    Forget(BuildCardsAsync(event.RoundData), this, &BingoCardsModuleController::OnCardsFailed);
}

// Ids must be unique and each card needs cells. A number that occurs twice on a card isn't looked
// for here: BingoCard::Created rejects it.
static void Check(const std::vector<Round::CardDataModel>& cards) {
    std::unordered_set<int> ids;
    for (const auto& card : cards) {
        if (card.Cells.empty()) {
            throw ArgumentError("cards", "Card " + std::to_string(card.CardId) + " has no cells");
        }
        if (!ids.insert(card.CardId).second) {
            throw ArgumentError("cards", "There are two cards " + std::to_string(card.CardId));
        }
    }
    if (cards.empty()) {
        throw ArgumentError("cards", "The round has no cards");
    }
}

Task<> BingoCardsModuleController::BuildCardsAsync(Ref<const Round::StartRoundDataModel> round) {
    // This throws inside the coroutine, so a bad round ends in OnCardsFailed too and not at the
    // publisher of the event.
    Check(round->Cards);
    std::vector<BingoCardModel> models;
    for (const auto& card : round->Cards) {
        models.push_back(ToModel(card, _infoProvider->InfoModel().MaxBingoOnCard));
    }
    co_await ExecuteAndWaitResultAsync<BingoCardsLayoutController>(std::move(models), LifetimeToken());
}

void BingoCardsModuleController::OnCardsFailed(std::exception_ptr error) {
    LogTaskError(Log, error);
    _roundExitService->RequestExit(Features::Room::RoundExitReason::Error);
}

}  // namespace Kavo::Bingo::BingoCards
