#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/BingoPatterns.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"

namespace Kavo::Bingo::SearchIt {

using Item = Round::SearchItItemDataModel;
using ItemList = std::vector<Item>;

// What each card of the round hides. It has to exist when the round is announced: resolve it with its scope.
class SearchItRoundConfigService final : public Object {
public:
    explicit SearchItRoundConfigService(Ref<Room::IBingoRoomEventBus> roomEventBus)
        : _roomEventBus(std::move(roomEventBus)) {}
    void Created() override;
    void Dispose() override { _roundDataLoaded.Reset(); }

    // How many things have to be found for a bingo.
    int TargetAmount() const { return _targetAmount; }
    // By card id.
    const OrderedMap<int, ItemList>& ItemsPerCard() const { return _itemsPerCard; }
    // Throws an ArgumentError for a round that can't be played, because one of these cards hides too few things, or one
    // that lies outside the card.
    void Check(const std::vector<int>& cardIds) const;

private:
    void OnRoundDataLoaded(const Room::RoundDataLoadedEvent& event);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    int _targetAmount = 0;
    OrderedMap<int, ItemList> _itemsPerCard;
    Subscription _roundDataLoaded;
};

// A bingo consists of all cells of TargetAmount() things, whichever they are.
class SearchItBingoPatternProvider final : public Object, public BingoCards::IBingoPatternProvider {
public:
    explicit SearchItBingoPatternProvider(Ref<SearchItRoundConfigService> roundConfig)
        : _roundConfig(std::move(roundConfig)) {}
    BingoCards::BingoPatternProviderPriority Priority() const override {
        return BingoCards::BingoPatternProviderPriority::SearchIt;
    }
    OrderedMap<int, BingoCards::BingoPatternList> GetPatterns(const std::vector<int>& cardIds) const override;

private:
    Ref<SearchItRoundConfigService> _roundConfig;
};

}  // namespace Kavo::Bingo::SearchIt
