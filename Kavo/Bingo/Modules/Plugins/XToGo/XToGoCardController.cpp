/*
 * Marks the cells of one card that the checker names as close to a bingo, each with a frame and a
 * coloured number. Daubs and modifiers start a new calculation, which replaces the one still
 * running; called balls, faded daubers and the end of the round only restyle the indicators that
 * are already active. Loaded indicators stay in _indicators and are switched on and off, so a cell
 * that comes up again needs no new load. The bingo count that picks the colour is kept apart from
 * the card's own count.
 */
#include "Kavo/Bingo/Modules/Plugins/XToGo/XToGoCardController.h"

namespace Kavo::Bingo::XToGo {

static const ClassLogger Log("XToGoCardController");

void XToGoCardController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    // The card may already have bingos when the controller starts.
    _indicatorBingoCount = Args()->BingoCount();
    UntilStopped(_roomEventBus->Subscribe<Room::BallCalledEvent>(this, &XToGoCardController::OnBallCalled));
    UntilStopped(_roomEventBus->Subscribe<Room::CellValidDaubedEvent>(this, &XToGoCardController::OnCellValidDaubed));
    UntilStopped(_roomEventBus->Subscribe<Room::ModifierAppliedEvent>(this, &XToGoCardController::OnModifierApplied));
    UntilStopped(_roomEventBus->Subscribe<Room::RegularDaubersFadedEvent>(this, &XToGoCardController::OnDaubersFaded));
    UntilStopped(_roomEventBus->Subscribe<Room::RoundEndedEvent>(this, &XToGoCardController::OnRoundEnded));
}

void XToGoCardController::OnStop() {
    // Stops a running update first, so that it doesn't go on loading indicators for a card that is
    // being left.
    _updating.Cancel();
    ViewControllerWithResultBase::OnStop();
}

void XToGoCardController::OnBallCalled(const Room::BallCalledEvent& event) {
    const auto cell = Args()->CellsByNumbers().find(event.BallNumber);
    // The number isn't on this card.
    if (cell == Args()->CellsByNumbers().end()) {
        return;
    }
    const int index = cell->second->Index();
    if (const auto indicator = _indicators.find(index);
        indicator != _indicators.end() && indicator->second->IsActive()) {
        // Has to come before the frame is set moving. Apply() sets the frame by IsCalled(), which
        // may still be false, and would stop it again.
        Apply(index, *indicator->second);
        // The frame moves even if the cell doesn't count as called yet, because the card may hear of the ball only
        // after this controller.
        indicator->second->ToggleAnimated(true);
    }
}

void XToGoCardController::OnCellValidDaubed(const Room::CellValidDaubedEvent& event) {
    // The bus carries the events of all cards.
    if (event.CardId == Args()->Id()) {
        ScheduleUpdate();
    }
}

void XToGoCardController::OnModifierApplied(const Room::ModifierAppliedEvent& event) {
    if (event.CardId == Args()->Id()) {
        ScheduleUpdate();
    }
}

void XToGoCardController::OnDaubersFaded(const Room::RegularDaubersFadedEvent& event) {
    // The count can only grow here: at 2, a late event with 1 is ignored, while another 2 just
    // colours the indicators again. The colour thus changes when the daubers have faded, and not
    // as soon as the card has its bingo.
    if (event.CardId == Args()->Id() && event.BingoCount >= _indicatorBingoCount) {
        _indicatorBingoCount = event.BingoCount;
        ApplyActive();
    }
}

void XToGoCardController::OnRoundEnded(const Room::RoundEndedEvent&) {
    // From now on Apply() animates the frames of uncalled cells, too.
    _isRoundEnded = true;
    ApplyActive();
}

void XToGoCardController::ScheduleUpdate() {
    // The new source is in place before the old one is cancelled, so whatever runs during the
    // cancellation already finds the new one.
    std::exchange(_updating, CancellationSource(LifetimeToken())).Cancel();
    Forget(UpdateAsync(_updating.Token()), Log, _updating.Token());
}

Task<> XToGoCardController::UpdateAsync(CancellationToken token) {
    std::map<int, int> cells;
    // With all bingos made, the map stays empty, and the loop below hides every indicator.
    if (!HasAllBingos()) {
        cells = _checker->Check(Args(), _roundDataService->GetBingoPatternsForCard(Args()->Id()), 1);
    }
    // Hides outdated indicators before the first load, so that they don't stay on screen while
    // others are loading.
    for (const auto& [index, indicator] : _indicators) {
        if (!cells.contains(index) || IsDaubed(*Args()->CellsByIndexes().at(index))) {
            indicator->SetActive(false);
        }
    }
    for (const auto& [index, toGo] : cells) {
        co_await ShowAsync(index, token);
        // A newer update may have taken over during the wait. The remaining cells are then its
        // business.
        token.ThrowIfCancelled();
    }
}

Task<> XToGoCardController::ShowAsync(int cellIndex, CancellationToken token) {
    const auto cell = Args()->CellsByIndexes().at(cellIndex);
    if (!_indicators.contains(cellIndex)) {
        const auto view = co_await LoadViewAsync<XToGoIndicatorView>(
            _assetPathProvider->IndicatorView(), &cell->View()->XToGoIndicatorHolder()->Owner(), token);
        _indicators.emplace(cellIndex, view);
    }
    auto& indicator = *_indicators.at(cellIndex);
    // Asked again after the load, because the cell may have been daubed or the last bingo made in
    // the meantime.
    const bool isOpen = !HasAllBingos() && !IsDaubed(*cell);
    indicator.SetActive(isOpen);
    if (isOpen) {
        Apply(cellIndex, indicator);
    }
}

// Colours the cell's number and frame. The number keeps the colour even when the frame disappears.
void XToGoCardController::Apply(int cellIndex, XToGoIndicatorView& indicator) const {
    const auto& cell = Args()->CellsByIndexes().at(cellIndex);
    const auto colour = indicator.GetColourByBingoCount(_indicatorBingoCount);
    if (const auto number = cell->View()->NumberText()) {
        number->Corners.reset();
        number->Colour = colour;
    }
    // During the round only the frames of called cells move, which are the ones the player can
    // daub now.
    indicator.ToggleAnimated(_isRoundEnded || cell->IsCalled());
    indicator.SetIndicatorColour(colour);
}

void XToGoCardController::ApplyActive() const {
    for (const auto& [index, indicator] : _indicators) {
        // Hidden indicators are skipped. ShowAsync() applies the current colour when it switches
        // them on again.
        if (indicator->IsActive()) {
            Apply(index, *indicator);
        }
    }
}

}  // namespace Kavo::Bingo::XToGo
