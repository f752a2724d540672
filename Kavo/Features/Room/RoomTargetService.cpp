/*
 * Turns the player's target points into completed rooms. The loop pays one target after another
 * and sets the carry-over of each next room; then the stars are claimed and the progress moves
 * once, straight to the last room reached. All of it shares one transaction, which is committed at
 * the end.
 */
#include "Kavo/Features/Room/RoomTargetService.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::Room {

using SkuSystem::BalanceMovementConsts::ActionConsume;
using SkuSystem::BalanceMovementConsts::ActionMilestoneComplete;
using SkuSystem::RewardIds::RoomCompletionReward;

RoomsCompletionResult RoomTargetService::CollectRoomTargets() {
    int points = _balances->GetBalance(SkuId::RoomTarget);
    int room = _progress->CurrentRoomNumber();
    int target = _configs->GetRoomTargetConfig(room).TargetValue;
    std::vector<int> completed;
    auto transaction = _storage->BeginTransaction();
    {
        auto context = _balanceContext->CreateContext("Room", ActionConsume, room);
        // Turns false when the next room has no config yet. Its target can't be judged then, so
        // the loop ends and the points wait as a pending carry-over.
        bool isNextKnown = true;
        // With 50 points and a target of 20, 30 are left. If the next room is past the first ones
        // and configured with 20, it is raised by 30 - 20 + 1 = 11 to 31, and the loop stops.
        while (isNextKnown && target > 0 && points >= target) {
            _balances->TrySpend(SkuId::RoomTarget, target);
            completed.push_back(target);
            points -= target;
            room = _configs->GetNextRoomNumber(room);
            isNextKnown = _configs->HasConfig(room);
            if (isNextKnown) {
                // Raises the next room's target above the points that are left, so that they complete no further room.
                _carryOver->UpdateCarryOverAmount(room, points,
                                                  _configs->GetConfiguredRoomTargetConfig(room).TargetValue);
            } else {
                _carryOver->SetPendingCarryOver(room, points);
            }
            target = _configs->GetRoomTargetConfig(room).TargetValue;
        }
    }
    if (!completed.empty()) {
        auto context = _balanceContext->CreateContext("Room", ActionMilestoneComplete, room);
        // One star for each completed room, all in a single reward.
        _rewards->SetRewardContent(
            RoomCompletionReward,
            {{SkuExtensions::Create(SkuId::Stars, static_cast<int>(completed.size()))}, RoomCompletionReward});
        _rewardClaim->ClaimAsPending(RoomCompletionReward);
        _progress->ChangeRoom(room);
    }
    transaction.Commit();
    return {points, target, std::move(completed)};
}

}  // namespace Kavo::Features::Room
