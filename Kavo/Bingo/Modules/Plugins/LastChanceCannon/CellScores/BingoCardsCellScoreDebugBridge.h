#pragma once

#include "Kavo/Bingo/Modules/Basis/RoundLastChance/ILastChanceConfigurationProvider.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundDataService.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/CellScores.h"

namespace Kavo::Bingo::LastChanceCannon {

// Lets developers see how the cannon rates the cells at this moment. The cannon module registers it, and resolves it
// with the room's scope.
class BingoCardsCellScoreDebugBridge final : public Object {
public:
    BingoCardsCellScoreDebugBridge(Ref<Room::IBingoRoomEventBus> roomEventBus,
                                   Ref<ICellScoresCalculator> cellScoresCalculator,
                                   Ref<Round::IRoundDataService> roundDataService,
                                   Ref<RoundLastChance::ILastChanceConfigurationProvider> configurationProvider,
                                   Ref<RoundLastChance::ILastChanceCandyTargetsResolver> candyTargetsResolver)
        : _roomEventBus(std::move(roomEventBus)),
          _cellScoresCalculator(std::move(cellScoresCalculator)),
          _roundDataService(std::move(roundDataService)),
          _configurationProvider(std::move(configurationProvider)),
          _candyTargetsResolver(std::move(candyTargetsResolver)) {}
    void Created() override;
    void Dispose() override;

    // Returns the bridge of the running round; null without a round or a cannon.
    static Ref<BingoCardsCellScoreDebugBridge> Current();
    // Empty until the cards are ready.
    const BingoCardList& Cards() const { return _cards; }
    // Rates the cells for the shot that was prepared last, or for the first shot if none was. Empty without shots or
    // cards.
    ScoredCells GetEvaluatedCells();

private:
    void OnCardsReady(const Room::CardsReadyEvent& event) { _cards = event.Cards; }

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<ICellScoresCalculator> _cellScoresCalculator;
    Ref<Round::IRoundDataService> _roundDataService;
    Ref<RoundLastChance::ILastChanceConfigurationProvider> _configurationProvider;
    Ref<RoundLastChance::ILastChanceCandyTargetsResolver> _candyTargetsResolver;
    BingoCardList _cards;
    Subscription _cardsReady;
};

}  // namespace Kavo::Bingo::LastChanceCannon
