#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/BingoChecks.h"
#include "Kavo/Bingo/Modules/Basis/Character/ICharacterChargeService.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundDataService.h"

namespace Kavo::Bingo::Round {

// A number for each of the first four cards; empty for cards that the round lacks.
using CardNumbers = std::array<std::optional<std::int32_t>, 4>;

// Counts since the room was opened, so only differences say something.
struct CharacterProgress {
    int Completions = 0;
    int Steps = 0;

    CharacterProgress operator-(const CharacterProgress& earlier) const {
        return {Completions - earlier.Completions, Steps - earlier.Steps};
    }
};

// Knows how the cards and the character stand, for the reports of a round.
class RoundObserver final : public Object {
public:
    RoundObserver(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<IRoundDataService> roundDataService,
                  Ref<BingoCards::IBingoChecker> bingoChecker, Ref<BingoCards::IXToGoChecker> xToGoChecker,
                  Ref<Character::ICharacterChargeService> character)
        : _roomEventBus(std::move(roomEventBus)),
          _roundDataService(std::move(roundDataService)),
          _bingoChecker(std::move(bingoChecker)),
          _xToGoChecker(std::move(xToGoChecker)),
          _character(std::move(character)) {}
    void Created() override;
    void Dispose() override { _subscriptions.clear(); }

    // Null before the round is loaded.
    const Ref<const StartRoundDataModel>& RoundData() const { return _roundDataService->RoundData(); }
    const BingoCards::BingoCardList& Cards() const { return _cards; }
    CharacterProgress Character() const { return {_completions, _completedSteps + _character->CurrentStep()}; }

    template <class TCount>
    CardNumbers ForEachCard(TCount count) const {
        CardNumbers numbers;
        for (std::size_t i = 0; i < std::min(numbers.size(), _cards.size()); i++) {
            numbers[i] = static_cast<std::int32_t>(count(_cards[i]));
        }
        return numbers;
    }
    CardNumbers BingoCounts() const {
        return ForEachCard([](const auto& card) { return card->BingoCount(); });
    }
    // How many cells of each card would win by one daub.
    CardNumbers OneToGoCounts() const;
    // Includes patterns that are complete but not won yet.
    OrderedSet<BingoPattern> CompletePatterns(const BingoCards::IBingoCard& card) const;

private:
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<IRoundDataService> _roundDataService;
    Ref<BingoCards::IBingoChecker> _bingoChecker;
    Ref<BingoCards::IXToGoChecker> _xToGoChecker;
    Ref<Character::ICharacterChargeService> _character;
    BingoCards::BingoCardList _cards;
    int _completions = 0;
    int _completedSteps = 0;  // of full cycles
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Bingo::Round
