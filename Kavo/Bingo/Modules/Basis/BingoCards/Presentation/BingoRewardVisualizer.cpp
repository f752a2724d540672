/*
 * Looks for a room target reward among what a bingo paid and, if there is one, asks the room to
 * animate it with drops that start at the stamp. Without such a reward the returned task is
 * already complete.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/BingoRewardVisualizer.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Bingo::BingoCards {

Task<> BingoRewardVisualizer::VisualizeAsync(Handle<IBingoStampView> stamp, std::vector<SkuItemDataModel> rewards,
                                             CancellationToken token) {
    // If the list holds several room target rewards, the first one alone is animated.
    auto reward = std::ranges::find(rewards, SkuId::RoomTarget, &SkuExtensions::GetSkuId);
    if (reward == rewards.end()) {
        return ReadyTask();
    }
    Room::RoomTargetRewardGrantedAnimation animation{
        .Amount = SkuExtensions::GetAmount(*reward),
        .PlayRoomTargetRewardAsync = [stamp](Handle<RectTransform> target, int amount, std::function<void()> onArrived,
                                             CancellationToken flight) {
            return stamp->PlayWaterDropFxAsync(target, amount, std::move(onArrived), std::move(flight));
        }};
    // The awaiter gets the task before it is returned, so the caller and the end of the round can
    // both wait for the same flight.
    return _chestRewardsTaskAwaiter->AddTask(_animationMediator->AnimateAsync(std::move(animation), std::move(token)));
}

}  // namespace Kavo::Bingo::BingoCards
