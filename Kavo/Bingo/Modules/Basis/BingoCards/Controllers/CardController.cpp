/*
 * Handles play on the cards once they are built. RoundCardController starts the bingo detector and
 * one CardController for each card; a CardController then listens to its cells and to the room's
 * events. A tap goes to a daub strategy, a called ball to the card, and the end of the round cuts
 * off both.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Controllers/CardController.h"

namespace Kavo::Bingo::BingoCards {

static const ClassLogger Log("CardController");
static const ClassLogger RoundLog("RoundCardController");

void CardController::OnStart() {
    ControllerWithResultBase::OnStart();
    _ballCalled = _roomEventBus->Subscribe<Room::BallCalledEvent>(this, &CardController::OnBallCalled);
    _roundEnded = _roomEventBus->Subscribe<Room::RoundEndedEvent>(this, &CardController::OnRoundEnded);
    for (const auto& cell : Args()->Cells()) {
        _cellClicks.push_back(cell->Clicked().Subscribe(this, &CardController::OnCellClicked));
        if (cell->IsPredaubed()) {
            // The mark is loaded in the background, so the remaining cells are subscribed without
            // waiting for it.
            Forget(ShowPredaubedAsync(cell, LifetimeToken()), Log, LifetimeToken());
        }
    }
}

void CardController::OnStop() {
    _cellClicks.clear();
    _ballCalled.Reset();
    _roundEnded.Reset();
    ControllerWithResultBase::OnStop();
}

void CardController::OnCellClicked(const Ref<ICardCell>& cell) {
    // The strategy is chosen anew at each tap, because the choice depends on the cell as it is at
    // that moment.
    auto strategy = _daubStrategiesProvider->GetTopPriority(*cell, DaubSource::Player);
    Forget(strategy->ApplyAsync(cell, Args(), DaubSource::Player, LifetimeToken()), Log, LifetimeToken());
}

void CardController::OnBallCalled(const Room::BallCalledEvent& event) {
    // The card is told of each ball, even one it doesn't have; only the glow is limited to an
    // active card that holds the number.
    Args()->CallCell(event.BallNumber);
    if (Args()->IsActive() && Args()->CellsByNumbers().contains(event.BallNumber)) {
        Args()->View()->CardAnimations()->ShowHeaderGlow(event.BallNumber);
    }
}

void CardController::OnRoundEnded(const Room::RoundEndedEvent&) {
    Args()->DeactivateCells();
    // Taps and balls are dropped here and not only in OnStop, as the controller may outlive the
    // round. A daub that is already running isn't cancelled by this.
    _cellClicks.clear();
    _ballCalled.Reset();
}

Task<> CardController::ShowPredaubedAsync(Ref<ICardCell> cell, CancellationToken token) {
    auto object = co_await _assetLoader->InstantiateAsync(_assetPathProvider->RegularDauberView(), nullptr, token);
    // The cell is touched only after the mark has loaded, so its number stays visible until then,
    // and also if loading yields nothing.
    if (!object || token.IsCancelled()) {
        co_return;
    }
    auto view = cell->View();
    view->SetTappable(false);
    view->HideBackground();
    view->HideNumber();
    view->HideModifiers();
    view->SetRegularDauber(object->Get<IRegularDauberView>());
}

void RoundCardController::OnStart() {
    ControllerWithResultBase::OnStart();
    // Started before the card controllers, so that it is already running when they begin to pass
    // on daubs.
    _bingoDetector->Start(LifetimeToken());
    for (const auto& card : Args()) {
        Forget(ExecuteAndWaitResultAsync<CardController>(card, LifetimeToken()), RoundLog, LifetimeToken());
    }
}

}  // namespace Kavo::Bingo::BingoCards
