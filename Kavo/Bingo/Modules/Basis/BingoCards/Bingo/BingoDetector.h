#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Bingo/BingoService.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/BingoChecks.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundDataService.h"

namespace Kavo::Bingo::BingoCards {

class IBingoDetector {
public:
    virtual ~IBingoDetector() = default;
    virtual void Start(CancellationToken token) = 0;
};

// Whether a daub of this card may still bring bingos. Logs a warning if the card has won all its bingos.
bool CanRequestBingo(const IBingoCard* card, int cellIndex, std::optional<DaubSource> source = std::nullopt);

// Checks after every valid daub, while its event is handled, whether the card has a bingo.
class DefaultBingoDetector final : public Object, public IBingoDetector {
public:
    DefaultBingoDetector(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<IBingoChecker> bingoChecker,
                         Ref<IBingoService> bingoService, Ref<Round::IRoundDataService> roundDataService)
        : _roomEventBus(std::move(roomEventBus)),
          _bingoChecker(std::move(bingoChecker)),
          _bingoService(std::move(bingoService)),
          _roundDataService(std::move(roundDataService)) {}

    void Start(CancellationToken token) override;
    void Dispose() override;

private:
    void OnCardsReady(const Room::CardsReadyEvent& event) { _cards = event.Cards; }
    void OnCellDaubed(const Room::CellValidDaubedEvent& event);
    void OnInstantBingo(const Room::InstantBingoEvent& event);
    Ref<IBingoCard> Find(int cardId) const;
    void Complete(Ref<IBingoCard> card, BingoPatternList patterns);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<IBingoChecker> _bingoChecker;
    Ref<IBingoService> _bingoService;
    Ref<Round::IRoundDataService> _roundDataService;
    BingoCardList _cards;
    CancellationToken _token;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Bingo::BingoCards
