#include "Kavo/Bingo/Modules/Core/Round/Cheats/RoundDaubCheats.h"

#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"

namespace Kavo::Bingo::Round {

using BingoCards::DaubSource;
using BingoCards::IBingoCard;
using BingoCards::ICardCell;

static const ClassLogger Log("AutoDaubCheat");

bool CheatDaubStrategy::IsApplicable(const ICardCell& cell, DaubSource initiator) const {
    return _switches && _switches->IsFreeDaub && initiator == DaubSource::Player && !IsDaubed(cell);
}

Task<> CheatDaubStrategy::ApplyAsync(Ref<ICardCell> cell, Ref<IBingoCard> card, DaubSource source,
                                     CancellationToken token) {
    cell->Daub(source, true);
    // Read before the event, which may bring bingos: the dauber shows the count without those of this very daub.
    const int bingoCount = card->BingoCount();
    _roomEventBus->Publish(Room::CellValidDaubedEvent{cell, source, card->Id()});
    _vibrationSystem->Vibrate(VibrationRequest::Soft());
    _audioPlayer->PlayValidDaubSound();
    return _daubApplier->ApplyAsync(std::move(cell), bingoCount, std::move(token));
}

void AutoDaubCheat::Created() {
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::CardsReadyEvent>(
        this, [](AutoDaubCheat* self, const Room::CardsReadyEvent& event) {
            self->_cards = event.Cards;
            if (self->_switches->IsAutoDaub) {
                self->DaubAllCalledCells();
            }
        }));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::BallCalledEvent>(
        this, [](AutoDaubCheat* self, const Room::BallCalledEvent& event) {
            if (self->_switches->IsAutoDaub) {
                Forget(self->DaubInNextFrameAsync(event.BallNumber, self->_lifetime.Token()), Log,
                       self->_lifetime.Token());
            }
        }));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::RoundEndedEvent>(
        this, [](AutoDaubCheat* self, const Room::RoundEndedEvent&) { self->_cards.clear(); }));
}

void AutoDaubCheat::Dispose() {
    _subscriptions.clear();
    _lifetime.Cancel();
}

void AutoDaubCheat::SetEnabled(bool isEnabled) {
    _switches->IsAutoDaub = isEnabled;
    if (isEnabled) {
        DaubAllCalledCells();
    }
}

// Goes through a copy of _cards, because the last daub may end the round, which clears them.
void AutoDaubCheat::DaubAllCalledCells() {
    for (const auto& card : BingoCards::BingoCardList(_cards)) {
        for (const auto& cell : std::vector(card->Cells())) {
            if (cell->IsCalled()) {
                Daub(cell, card);
            }
        }
    }
}

// Waits for the frame after the call, when the ball is on its way, as a player also daubs only what he has seen.
Task<> AutoDaubCheat::DaubInNextFrameAsync(int ballNumber, CancellationToken token) {
    co_await NextFrame(token);
    for (const auto& card : BingoCards::BingoCardList(_cards)) {
        const auto cell = card->CellsByNumbers().find(ballNumber);
        if (cell != card->CellsByNumbers().end()) {
            Daub(Ref<ICardCell>(cell->second), card);
        }
    }
}

void AutoDaubCheat::Daub(const Ref<ICardCell>& cell, const Ref<IBingoCard>& card) {
    if (!IsDaubed(*cell)) {
        const auto strategy = _strategies->GetTopPriority(*cell, DaubSource::Player);
        Forget(strategy->ApplyAsync(cell, card, DaubSource::Player, _lifetime.Token()), Log, _lifetime.Token());
    }
}

}  // namespace Kavo::Bingo::Round
