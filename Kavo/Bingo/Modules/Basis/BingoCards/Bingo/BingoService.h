/*
 * Offers the one call by which a detector hands over the patterns that a card has completed. The
 * implementation joins the recording step and the show step, which have interfaces of their own,
 * with the rewards lookup and the claim event. It keeps nothing about a bingo in its fields, so
 * several calls may be under way at the same time.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Bingo/BingoCompletionService.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Bingo/IShowBingoService.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndTaskAwaiter.h"
#include "Kavo/Features/Room/IBingoRewardsService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/RoundModes/IRoundModesService.h"

namespace Kavo::Bingo::BingoCards {

class IBingoService {
public:
    virtual ~IBingoService() = default;
    // Records, shows and claims the bingos. The end of the round waits until they have been shown.
    virtual Task<> CompleteAsync(Ref<IBingoCard> card, BingoPatternList patterns, CancellationToken token) = 0;
};

class BingoService final : public Object, public IBingoService {
public:
    BingoService(Ref<IBingoCompletionService> completionService, Ref<Room::IRoundEndTaskAwaiter> roundEndTaskAwaiter,
                 Ref<Features::Room::IBingoRewardsService> bingoRewardsService,
                 Ref<Features::Room::IRoomProgressService> roomProgressService,
                 Ref<Features::RoundModes::IRoundModesService> roundModesService,
                 Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<IShowBingoService> showBingoService)
        : _completionService(std::move(completionService)),
          _roundEndTaskAwaiter(std::move(roundEndTaskAwaiter)),
          _bingoRewardsService(std::move(bingoRewardsService)),
          _roomProgressService(std::move(roomProgressService)),
          _roundModesService(std::move(roundModesService)),
          _roomEventBus(std::move(roomEventBus)),
          _showBingoService(std::move(showBingoService)) {}

    // The card and the patterns come by value because the coroutine may outlive the caller's
    // statement; references could dangle after the first suspension.
    Task<> CompleteAsync(Ref<IBingoCard> card, BingoPatternList patterns, CancellationToken token) override;

private:
    // Runs inside the hold that CompleteAsync sets up. Called directly, it would let the round end
    // during the show.
    Task<> CompleteAndShowAsync(Ref<IBingoCard> card, BingoPatternList patterns, CancellationToken token);
    // Bingos are numbered from 1 on each card. Throws if no mode is selected, as the multipliers
    // come from the mode.
    std::vector<SkuItemDataModel> RewardsOf(int firstBingoNumber, int count) const;

    Ref<IBingoCompletionService> _completionService;
    Ref<Room::IRoundEndTaskAwaiter> _roundEndTaskAwaiter;
    Ref<Features::Room::IBingoRewardsService> _bingoRewardsService;
    // Gives the room number by which the rewards are looked up.
    Ref<Features::Room::IRoomProgressService> _roomProgressService;
    Ref<Features::RoundModes::IRoundModesService> _roundModesService;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<IShowBingoService> _showBingoService;
};

}  // namespace Kavo::Bingo::BingoCards
