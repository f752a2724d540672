/*
 * Makes a called cell pulse when its delay has passed without a daub, and calms it once it is
 * daubed or inactive. Each called ball starts a wait of its own, which puts the cells it finds
 * into _alerting. FlowAsync goes through that list in each frame, and OnStop empties it. The cards
 * come from an event, so a wait that ends before it finds none.
 */
#include "Kavo/Bingo/Modules/Plugins/DaubAlert/DaubAlertModule.h"

namespace Kavo::Bingo::DaubAlert {

static const ClassLogger Log("DaubAlertController");

void DaubAlertController::OnStart() {
    Room::ModuleControllerBase::OnStart();
    UntilStopped(_roomEventBus->Subscribe<Room::CardsReadyEvent>(
        this, [](DaubAlertController* self, const Room::CardsReadyEvent& event) { self->_cards = event.Cards; }));
    UntilStopped(_roomEventBus->Subscribe<Room::BallCalledEvent>(this, &DaubAlertController::OnBallCalled));
}

void DaubAlertController::OnStop() {
    // The condition holds for every cell, so none goes on pulsing after the controller has
    // stopped.
    CalmDown([](const auto&) { return true; });
    Room::ModuleControllerBase::OnStop();
}

// Looks at the cells in each frame, because not every daub is published.
Task<> DaubAlertController::FlowAsync(CancellationToken token) {
    while (true) {
        CalmDown([](const BingoCards::ICardCell& cell) { return !cell.IsActive() || IsDaubed(cell); });
        co_await NextFrame(token);
    }
}

// Stops the pulse of the cells that meet the condition and drops them from the list in the same
// pass, so that the list keeps naming the cells still pulsing.
template <class TCondition>
void DaubAlertController::CalmDown(const TCondition& condition) {
    std::erase_if(_alerting, [&](const auto& cell) {
        if (!condition(*cell)) {
            return false;
        }
        // A cell that has lost its view only leaves the list.
        if (auto view = cell->View()) {
            view->CellAnimations()->StopAlertAnimation();
        }
        return true;
    });
}

// Not awaited, so the waits for several balls may overlap; the lifetime token ends them all with
// the controller.
void DaubAlertController::OnBallCalled(const Room::BallCalledEvent& event) {
    Forget(AlertLaterAsync(event.BallNumber, SecondsUntilAlert(_infoProvider, event), LifetimeToken()), Log,
           LifetimeToken());
}

Task<> DaubAlertController::AlertLaterAsync(int ballNumber, float seconds, CancellationToken token) {
    // Waits at least until the next frame, because the cards hear of the ball only after this controller.
    co_await (seconds > 0 ? _delay->WaitForSecondsAsync(seconds, token) : NextFrame(token));
    token.ThrowIfCancelled();
    for (const auto& card : _cards) {
        // A card without this number is skipped.
        const auto found = card->CellsByNumbers().find(ballNumber);
        if (!card->IsActive() || found == card->CellsByNumbers().end()) {
            continue;
        }
        const auto& cell = found->second;
        // The state is read after the wait, so a cell daubed in the meantime doesn't start to
        // pulse. The search keeps a cell that already pulses from being listed and started twice.
        if (cell->IsCalled() && !IsDaubed(*cell) && std::ranges::find(_alerting, cell) == _alerting.end()) {
            _alerting.push_back(cell);
            cell->View()->CellAnimations()->PlayAlertAnimation();
        }
    }
}

}  // namespace Kavo::Bingo::DaubAlert
