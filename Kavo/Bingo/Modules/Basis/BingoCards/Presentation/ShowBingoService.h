#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Bingo/IShowBingoService.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/IBingoShowAnimator.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/PreBingoTaskAwaiter.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndTaskAwaiter.h"

namespace Kavo::Bingo::BingoCards {

// Stages the shows of each card one after the other, those of different cards side by side. A failed or cancelled show
// lets the next one begin.
class ShowBingoService final : public Object, public IShowBingoService {
public:
    ShowBingoService(Ref<IPreBingoTaskAwaiter> preBingoTaskAwaiter,
                     Ref<Room::IChestRewardsTaskAwaiter> chestRewardsTaskAwaiter,
                     Ref<Room::IRoundEndTaskAwaiter> roundEndTaskAwaiter, Ref<IBingoShowAnimator> bingoShowAnimator)
        : _preBingoTaskAwaiter(std::move(preBingoTaskAwaiter)),
          _chestRewardsTaskAwaiter(std::move(chestRewardsTaskAwaiter)),
          _roundEndTaskAwaiter(std::move(roundEndTaskAwaiter)),
          _bingoShowAnimator(std::move(bingoShowAnimator)) {}

    Task<> ShowAsync(Ref<IBingoCard> card, BingoShowData data, CancellationToken token) override;

private:
    Task<> ShowNextAsync(Ref<IBingoCard> card, BingoShowData data, CancellationToken token);
    Task<> ShowWithPatternsAsync(Ref<IBingoCard> card, BingoShowData data, CancellationToken token);
    Task<> PlayAsync(Ref<IBingoCard> card, BingoShowData data, CancellationToken token);

    Ref<IPreBingoTaskAwaiter> _preBingoTaskAwaiter;
    Ref<Room::IChestRewardsTaskAwaiter> _chestRewardsTaskAwaiter;
    Ref<Room::IRoundEndTaskAwaiter> _roundEndTaskAwaiter;
    Ref<IBingoShowAnimator> _bingoShowAnimator;
    // The latest show of each card, by card id.
    std::unordered_map<int, Ref<CompletionSource<>>> _shows;
};

}  // namespace Kavo::Bingo::BingoCards
