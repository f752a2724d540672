/*
 * Waits after a called ball and then points the finger at cells with that number that are still
 * open. Room events drive it: ready cards fill _cards, a call starts one PointLaterAsync() per
 * matching cell, and the round's end completes the controller. Several waits can run at once but
 * share one finger, so LetGo() cancels the previous pointing before a new one starts.
 */
#include "Kavo/Bingo/Modules/Plugins/DaubPointer/DaubPointerController.h"

namespace Kavo::Bingo::DaubPointer {

static const ClassLogger Log("DaubPointerController");

static float Seconds(int milliseconds) {
    return static_cast<float>(milliseconds) / 1000;
}

void DaubPointerController::OnStart() {
    ControllerWithResultBase::OnStart();
    using Controller = DaubPointerController;
    UntilStopped(_roomEventBus->Subscribe<Room::CardsReadyEvent>(
        this, [](Controller* self, const Room::CardsReadyEvent& event) { self->_cards = event.Cards; }));
    UntilStopped(_roomEventBus->Subscribe<Room::BallCalledEvent>(this, &Controller::OnBallCalled));
    UntilStopped(_roomEventBus->Subscribe<Room::CellValidDaubedEvent>(this, &Controller::OnCellDaubed));
    UntilStopped(_roomEventBus->Subscribe<Room::RoundEndedEvent>(
        this, [](Controller* self, const Room::RoundEndedEvent&) { self->Complete(); }));
}

void DaubPointerController::OnStop() {
    LetGo();
    _finger->Hide();
    ControllerWithResultBase::OnStop();
}

void DaubPointerController::OnBallCalled(const Room::BallCalledEvent& event) {
    if (_showCount >= Args().MaxShowCount) {
        return;
    }
    // With an alert after 3 s, a call reported 1.5 s late and 2000 ms extra, this gives 1.5 + 2 =
    // 3.5 s.
    const float delay = SecondsUntilAlert(_alert, event) + Seconds(Args().ExtraDelayAfterDaubAlertMs);
    for (const auto& card : _cards) {
        if (auto cell = card->CellsByNumbers().find(event.BallNumber); cell != card->CellsByNumbers().end()) {
            Forget(PointLaterAsync(cell->second, delay, LifetimeToken()), Log, LifetimeToken());
        }
    }
}

Task<> DaubPointerController::PointLaterAsync(Ref<BingoCards::ICardCell> cell, float seconds, CancellationToken token) {
    // The limit is checked again after this wait, because several waits may have begun while
    // _showCount was still below it.
    co_await Delay(seconds, token);
    // A card that is done can't be tapped.
    if (!cell->IsActive() || IsDaubed(*cell) || _showCount >= Args().MaxShowCount) {
        co_return;
    }
    LetGo();
    _showCount++;
    _pointedCell = cell;
    _pointing = CancellationSource(token);
    auto pointing = _pointing.Token();
    // If the wait is cancelled, whoever cancelled it hides the finger or points it elsewhere.
    if (co_await Quietly(WhenAll(_finger->ShowAsync(cell->View()->CellTransform(), pointing),
                                 Delay(Seconds(Args().HangDurationMs), pointing)))) {
        _pointedCell = nullptr;
        // This uses the outer token, since hiding isn't part of the pointing that LetGo() cancels.
        co_await Quietly(_finger->HideAsync(token));
    }
}

void DaubPointerController::OnCellDaubed(const Room::CellValidDaubedEvent& event) {
    // A daub elsewhere, even of the same number on another card, leaves the finger where it is.
    if (event.Cell == _pointedCell) {
        LetGo();
        _finger->Hide();
    }
}

void DaubPointerController::LetGo() {
    _pointedCell = nullptr;
    _pointing.Cancel();
}

}  // namespace Kavo::Bingo::DaubPointer
