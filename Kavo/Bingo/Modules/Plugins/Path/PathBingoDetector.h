#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Bingo/BingoDetector.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathBingoFlowCoordinator.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathRoundConfigService.h"

namespace Kavo::Bingo::Path {

// Gives the cards no patterns, because rows don't win in a room with paths.
class PathBingoPatternProvider final : public Object, public BingoCards::IBingoPatternProvider {
public:
    BingoCards::BingoPatternProviderPriority Priority() const override {
        return BingoCards::BingoPatternProviderPriority::Path;
    }
    OrderedMap<int, BingoCards::BingoPatternList> GetPatterns(const std::vector<int>& cardIds) const override;
};

// Passes each valid daub on to the flow coordinator, with the paths that it has completed, if any.
class PathBingoDetector final : public Object, public BingoCards::IBingoDetector {
public:
    PathBingoDetector(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<PathBingoFlowCoordinator> flowCoordinator,
                      Ref<PathCompletionService> completionService, Ref<PathRoundConfigService> roundConfig,
                      Ref<PathBingoCalculator> calculator)
        : _roomEventBus(std::move(roomEventBus)),
          _flowCoordinator(std::move(flowCoordinator)),
          _completionService(std::move(completionService)),
          _roundConfig(std::move(roundConfig)),
          _calculator(std::move(calculator)) {}

    void Start(CancellationToken token) override;
    void Dispose() override;

private:
    void OnCardsReady(const Room::CardsReadyEvent& event) { _cards = event.Cards; }
    void OnCellValidDaubed(const Room::CellValidDaubedEvent& event);
    void OnInstantBingo(const Room::InstantBingoEvent& event);
    // Returns null for a card that can't win any more.
    Ref<BingoCards::IBingoCard> FindOpenCard(int cardId, int cellIndex,
                                             std::optional<BingoCards::DaubSource> source) const;
    void Process(Ref<BingoCards::IBingoCard> card, BingoCards::BingoPatternList patterns);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<PathBingoFlowCoordinator> _flowCoordinator;
    Ref<PathCompletionService> _completionService;
    Ref<PathRoundConfigService> _roundConfig;
    Ref<PathBingoCalculator> _calculator;
    BingoCards::BingoCardList _cards;
    CancellationToken _token;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Bingo::Path
