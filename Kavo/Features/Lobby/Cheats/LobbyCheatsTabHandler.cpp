/*
 * Fakes the end of a finished round from one cheat button. A tap hides the cheats, enters a round
 * with a bingo into the quest progress, claims a fixed set of rewards as pending, publishes the
 * round-completed event and then runs the lobby's post-round flow. The order matters: the claim is
 * committed before the event and the flow, so whatever reacts to them comes after it.
 */
#include "Kavo/Features/Lobby/Cheats/LobbyCheatsTabHandler.h"

#include "Kavo/Core/CheatSystem/ICheatsVisibilityToggle.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Lobby/Screen/LobbyRewards.h"
#include "Kavo/Features/Quest/QuestProgressManager.h"
#include "Kavo/Features/Room/Events/GlobalRoundEvents.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"
#include "Kavo/Features/SkuSystem/SkuRegistry.h"

namespace Kavo::Features::Lobby {

static const ClassLogger Log("LobbyCheatsTabHandler");

// RoomTarget goes into a collection of its own, the other entries share the round's. So 2
// RoomTarget are claimed under a different reward id than 99 Coins.
static constexpr std::pair<SkuId, int> PostRoundRewards[] = {
    {SkuId::Stars, 1},
    {SkuId::Coins, 99},
    {SkuId::RoomTarget, 2},
    {SkuId::MomentumToken, 7},
    {SkuId::PuzzlesToken, 5},
    {SkuId::LeaguesToken, 5},
    {SkuId::PowerUpSingleDaub, 1},
    {SkuId::PowerUpDoubleDaub, 1},
    {SkuId::PowerUpInstantBingo, 1},
    {SkuId::PowerUpCandy, 1},
    {SkuId::PowerUpBomb, 1},
    {SkuId::PowerUpGacha, 1},
    {SkuId::PowerUpCluster, 1},
    {SkuId::PowerUpCharacterCharge, 1},
    {SkuId::PowerUpSuperCharger, 1},
};

void LobbyCheatsTabHandler::BuildContent() {
    AddButton("Trigger Post Round Finish Flow + Rewards",
              [this] { Forget(TriggerPostRoundFinishFlowAsync(), Log, {}); });
}

Task<> LobbyCheatsTabHandler::TriggerPostRoundFinishFlowAsync() {
    _lobby->Resolve<ICheatsVisibilityToggle>()->SetVisible(false);
    const auto quests = _lobby->Resolve<Quest::IQuestProgressManager>();
    // As in a played round, the start comes first, then what happened in it.
    quests->OnRoundStarted();
    quests->Accumulator().RecordAction(PostRoundCheatQuestPoints, 1);
    quests->Accumulator().SetBingoAchieved();
    PayRewards();
    _lobby->Resolve<IEventBus>()->Publish(Room::GlobalRoundCompletedEvent{Room::RoundExitReason::Finished});
    co_await _lobby->Resolve<LobbyPostRoundFlowTrigger>()->ExecuteAsync();
}

void LobbyCheatsTabHandler::PayRewards() {
    SkuCollectionDto round{.RewardId = SkuSystem::RewardIds::RoundCompletionReward};
    SkuCollectionDto target{.RewardId = SkuSystem::RewardIds::RoomTargetCarryOverAnimation};
    for (const auto& [sku, amount] : PostRoundRewards) {
        // The tokens of events that don't run aren't registered.
        if (_lobby->Resolve<SkuSystem::SkuRegistry>()->IsRegistered(sku)) {
            (sku == SkuId::RoomTarget ? target : round).Skus.push_back(SkuExtensions::Create(sku, amount));
        }
    }
    const auto rewards = _lobby->Resolve<SkuSystem::IRewardsRegistry>();
    const auto claims = _lobby->Resolve<SkuSystem::IRewardClaimService>();
    auto transaction = _lobby->Resolve<IKeyValueStorage>()->BeginTransaction();
    // Lives until the method returns, so both claims and the commit happen while this context
    // exists.
    const auto context = _lobby->Resolve<SkuSystem::IBalanceContext>()->CreateContext(
        "Cheats", SkuSystem::BalanceMovementConsts::ActionUse);
    for (const auto& reward : {round, target}) {
        // The claim passes only the id, so the content has to be set under that id first.
        rewards->SetRewardContent(*reward.RewardId, reward);
        claims->ClaimAsPending(*reward.RewardId);
    }
    // Reached only after both claims; an exception in the loop leaves the transaction uncommitted.
    transaction.Commit();
}

}  // namespace Kavo::Features::Lobby
