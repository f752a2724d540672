#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/BingoPatterns.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"

namespace Kavo::Bingo::Round {

class IRoundDataService {
public:
    virtual ~IRoundDataService() = default;
    // Null before the round is loaded.
    virtual const Ref<const StartRoundDataModel>& RoundData() const = 0;
    // Throws ArgumentError for a card that the round lacks.
    virtual const std::vector<BingoPattern>& GetBingoPatternsForCard(int cardId) = 0;
};

// Keeps the round's data for all modules. It has to exist when the round is announced: resolve it with its scope.
class RoundDataService final : public Object, public IRoundDataService {
public:
    RoundDataService(Ref<Room::IBingoRoomEventBus> roomEventBus,
                     std::vector<Ref<BingoCards::IBingoPatternProvider>> patternProviders)
        : _roomEventBus(std::move(roomEventBus)), _patternProviders(std::move(patternProviders)) {}
    void Created() override;
    void Dispose() override { _roundDataLoaded.Reset(); }

    const Ref<const StartRoundDataModel>& RoundData() const override { return _roundData; }
    const std::vector<BingoPattern>& GetBingoPatternsForCard(int cardId) override;

private:
    void OnRoundDataLoaded(const Room::RoundDataLoadedEvent& event);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    std::vector<Ref<BingoCards::IBingoPatternProvider>> _patternProviders;
    Ref<const StartRoundDataModel> _roundData;
    std::optional<OrderedMap<int, std::vector<BingoPattern>>> _patternsByCard;
    Subscription _roundDataLoaded;
};

}  // namespace Kavo::Bingo::Round
