/*
 * Declares the animator that marks the patterns of a card with bingo daubers. It loads the dauber
 * views by path, hands them to the cells, and tells the room through its event bus when the
 * regular daubers have faded. It stores no state per card: whether a cell already has a dauber is
 * asked of the cell's view.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/BingoCardsAssetPathProvider.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/IBingoShowAnimator.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Core/Assets/IAssetLoader.h"

namespace Kavo::Bingo::BingoCards {

class BingoPatternAnimator final : public Object, public IBingoPatternAnimator {
public:
    BingoPatternAnimator(Ref<IBingoCardsAssetPathProvider> assetPathProvider, Ref<IAssetLoader> assetLoader,
                         Ref<Room::IBingoRoomEventBus> roomEventBus)
        : _assetPathProvider(std::move(assetPathProvider)),
          _assetLoader(std::move(assetLoader)),
          _roomEventBus(std::move(roomEventBus)) {}

    // Starts the work and returns without waiting for it. Cancelling the token is the way to stop
    // it.
    void ShowMultiBingoPatterns(const Ref<IBingoCard>& card, const BingoPatternList& patterns,
                                const BingoPatternList& previousPatterns, int bingoCount,
                                const CancellationToken& token) override;

private:
    // Starts ShowDauberAsync for one cell without waiting, with failures going to the log of this
    // class.
    void ShowDauber(const Ref<ICardCell>& cell, int bingoCount, std::string path, const CancellationToken& token);
    Task<> ShowDauberAsync(Ref<ICardCell> cell, int bingoCount, std::string path, CancellationToken token);
    Task<> FadeRegularDaubersAsync(Ref<IBingoCard> card, int bingoCount, CancellationToken token);

    Ref<IBingoCardsAssetPathProvider> _assetPathProvider;
    Ref<IAssetLoader> _assetLoader;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
};

}  // namespace Kavo::Bingo::BingoCards
