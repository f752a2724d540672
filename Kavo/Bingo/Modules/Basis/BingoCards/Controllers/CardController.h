#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Bingo/BingoDetector.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Daubs/DaubStrategies.h"

namespace Kavo::Bingo::BingoCards {

// Connects a card with the round: taps daub, called balls mark their cells, and the end of the round freezes it.
class CardController final : public ControllerWithResultBase<Ref<IBingoCard>> {
public:
    CardController(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<IDaubStrategiesProvider> daubStrategiesProvider,
                   Ref<IAssetLoader> assetLoader, Ref<IBingoCardsAssetPathProvider> assetPathProvider)
        : _roomEventBus(std::move(roomEventBus)),
          _daubStrategiesProvider(std::move(daubStrategiesProvider)),
          _assetLoader(std::move(assetLoader)),
          _assetPathProvider(std::move(assetPathProvider)) {}

protected:
    void OnStart() override;
    void OnStop() override;

private:
    void OnCellClicked(const Ref<ICardCell>& cell);
    void OnBallCalled(const Room::BallCalledEvent& event);
    void OnRoundEnded(const Room::RoundEndedEvent& event);
    Task<> ShowPredaubedAsync(Ref<ICardCell> cell, CancellationToken token);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<IDaubStrategiesProvider> _daubStrategiesProvider;
    Ref<IAssetLoader> _assetLoader;
    Ref<IBingoCardsAssetPathProvider> _assetPathProvider;
    std::vector<Subscription> _cellClicks;
    Subscription _ballCalled;
    Subscription _roundEnded;
};

// Starts the detector of bingos, and a controller for each card.
class RoundCardController final : public ControllerWithResultBase<BingoCardList> {
public:
    explicit RoundCardController(Ref<IBingoDetector> bingoDetector) : _bingoDetector(std::move(bingoDetector)) {}

protected:
    void OnStart() override;

private:
    Ref<IBingoDetector> _bingoDetector;
};

}  // namespace Kavo::Bingo::BingoCards
