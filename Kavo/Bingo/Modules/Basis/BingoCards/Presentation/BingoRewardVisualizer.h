#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/IBingoStampView.h"
#include "Kavo/Bingo/Modules/Core/Room/Animations/RoomAnimations.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndTaskAwaiter.h"

namespace Kavo::Bingo::BingoCards {

// Lets the drops that a bingo pays fly from its stamp to the room target. The chest stays open for them.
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
