#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/IBingoStampView.h"
#include "Kavo/Bingo/Modules/Core/Room/Animations/RoomAnimations.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndTaskAwaiter.h"

namespace Kavo::Bingo::BingoCards {

// Sends what a bingo pays for the room target there, as drops from the stamp. The chest waits for them.
class BingoRewardVisualizer final : public Object {
public:
    BingoRewardVisualizer(Ref<Room::IBingoRoomAnimationMediator> animationMediator,
                          Ref<Room::IChestRewardsTaskAwaiter> chestRewardsTaskAwaiter)
        : _animationMediator(std::move(animationMediator)),
          _chestRewardsTaskAwaiter(std::move(chestRewardsTaskAwaiter)) {}

    Task<> VisualizeAsync(Handle<IBingoStampView> stamp, std::vector<SkuItemDataModel> rewards,
                          CancellationToken token);

private:
    Ref<Room::IBingoRoomAnimationMediator> _animationMediator;
    Ref<Room::IChestRewardsTaskAwaiter> _chestRewardsTaskAwaiter;
};

}  // namespace Kavo::Bingo::BingoCards
