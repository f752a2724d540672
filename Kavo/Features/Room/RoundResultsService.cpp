/*
 * Ends a round: pays its rewards, completes rooms with the points, shows the summary and announces
 * the end. CollectResults does the paying and keeps what the summary needs in _results.
 * ShowSummaryAsync comes after it and shows these results; CompleteWithoutResults ends a round
 * without paying. Both finish in Close, which drops the round's transaction, so the claim has to
 * come before.
 */
#include "Kavo/Features/Room/RoundResultsService.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/RoundSummary/SummaryPopupController.h"

namespace Kavo::Features::Room {

using SkuSystem::BalanceMovementConsts::ActionClaimRewards;
using SkuSystem::RewardIds::RoomTargetCarryOverAnimation;
using SkuSystem::RewardIds::RoundCompletionReward;

// The names that reports use for the sources of balances.
static std::string BalanceSourceOf(InRoundRewardSource source) {
    // These three sources are reported under their own names, the others together as the plain
    // round.
    switch (source) {
        case InRoundRewardSource::Daubs:
        case InRoundRewardSource::Gacha:
        case InRoundRewardSource::Character:
            return "Round - " + std::string(Enums::Name(source));
        default:
            return "Round";
    }
}

void RoundResultsService::CollectResults(const SkuCollectionDto& rewards,
                                         const std::optional<SkuCollectionDto>& bingoRewards,
                                         const std::vector<InRoundRewardGroup>& groupedRewards,
                                         const std::string& roundId, int bingosInRound) {
    // The room in which the round was played, if it is held, even if the player's current room has
    // changed since.
    const int room = _progress->RoundRoomNumber();
    // The balance and target are read before Claim and CollectRoomTargets change them, because the
    // summary starts from these values.
    CollectedResults results{.ModeId = _modes->SelectedModeId(),
                             .StartRoomTargetProgress = _balances->GetBalance(SkuId::RoomTarget),
                             .StartRoomTarget = _configs->GetRoomTargetConfig(room).TargetValue,
                             .RoomNumber = room,
                             .BingosInRound = bingosInRound};
    results.RewardsMultipliers = GetMultipliers(results.ModeId);

    auto all = rewards;
    for (const auto& provider : _rewardsProviders) {
        // If a provider fails, or gives rewards that can't be read, the player loses only that provider's share.
        RunReporting([&] {
            std::ranges::move(_rewards->Normalize({provider->GetRewards(), RoundCompletionReward}).Skus,
                              std::back_inserter(all.Skus));
        });
    }
    // Kept without multipliers, which the summary receives separately. What is paid is the
    // multiplied copy.
    results.Rewards = _rewards->Normalize(all);
    const auto paid = Multiplied(results.Rewards, results.RewardsMultipliers);
    _rewards->SetRewardContent(RoundCompletionReward, paid);
    // The room's points aren't pending, because the summary shows them already.
    auto shownLater = paid;
    std::erase_if(shownLater.Skus, [](const auto& sku) { return SkuExtensions::GetSkuId(sku) == SkuId::RoomTarget; });
    // Marked as pending before Claim raises the balances, so that a display that subtracts pending
    // amounts doesn't show them too early.
    _pending->Add(RoundCompletionReward, shownLater);
    // Has to come before the room targets are collected, since those are paid from the balance
    // that this raises.
    Claim(paid, bingoRewards, groupedRewards, roundId, results.RewardsMultipliers);

    // If the server's progress has moved the player to another room meanwhile, he stays there.
    results.RoomsCompletionResult =
        room == _progress->CurrentRoomNumber()
            ? _roomTargets->CollectRoomTargets()
            : RoomsCompletionResult{_balances->GetBalance(SkuId::RoomTarget), results.StartRoomTarget, {}};
    _wasRoomCompleted = !results.RoomsCompletionResult.CompletedRoomsTargets.empty();
    if (_wasRoomCompleted) {
        // The points left over count as pending under an id of their own. With 9 left, the balance
        // is 9 and the room's progress shows 0 until they are confirmed.
        _pending->Add(RoomTargetCarryOverAnimation,
                      {{SkuExtensions::Create(SkuId::RoomTarget, results.RoomsCompletionResult.RoomTargetProgress)},
                       RoomTargetCarryOverAnimation});
    }
    _results = std::move(results);
}

// A provider's multiplier replaces the mode's and isn't multiplied with it: 2 from the mode and 3
// from a provider give 3. Among providers, the last one wins. One that fails is reported, and the
// others still count.
RoundResultsService::Multipliers RoundResultsService::GetMultipliers(int modeId) const {
    const auto mode = _modes->GetSelectedMode();
    auto multipliers = mode ? mode->RewardsMultipliers : Multipliers();
    for (const auto& provider : _rewardsProviders) {
        RunReporting([&] {
            for (const auto& [skuId, multiplier] : provider->GetMultipliers(modeId)) {
                multipliers[skuId] = multiplier;
            }
        });
    }
    return multipliers;
}

SkuCollectionDto RoundResultsService::Multiplied(SkuCollectionDto rewards, const Multipliers& multipliers) const {
    for (auto& sku : rewards.Skus) {
        const auto skuId = SkuExtensions::GetSkuId(sku);
        // A multiplier of 1 or less leaves the amount as it is.
        if (const auto found = multipliers.find(skuId); found != multipliers.end() && found->second > 1) {
            // Multiplied in 64 bits and then capped: 2,000,000,000 times 2 would overflow an int,
            // and becomes 2,147,483,647.
            const auto amount = std::int64_t{SkuExtensions::GetAmount(sku)} * found->second;
            sku = SkuExtensions::Create(
                skuId, static_cast<int>(std::min<std::int64_t>(amount, std::numeric_limits<int>::max())));
        }
    }
    rewards.RewardId = RoundCompletionReward;
    return rewards;
}

// Splits the reward, already multiplied, among its sources for the reports. Say 200 of a SKU are
// to be paid at a multiplier of 2. Bingos worth 30 claim 60 and leave 140; a group worth 50 claims
// 100 and leaves 40, which go to the plain round. A group worth 90 would ask for 180 and get only
// the 140.
void RoundResultsService::Claim(const SkuCollectionDto& rewards, const std::optional<SkuCollectionDto>& bingoRewards,
                                const std::vector<InRoundRewardGroup>& groupedRewards, const std::string& roundId,
                                const Multipliers& multipliers) {
    // However the sources add up, the player gets exactly the round's reward.
    OrderedMap<SkuId, int> left;
    for (const auto& sku : rewards.Skus) {
        left[SkuExtensions::GetSkuId(sku)] = SkuExtensions::GetAmount(sku);
    }
    auto claim = [&](const SkuCollectionDto& part) {
        for (const auto& sku : Multiplied(_rewards->Normalize(part), multipliers).Skus) {
            // A SKU that isn't in the round's reward has nothing left here, so no part of it is
            // claimed.
            auto& rest = left[SkuExtensions::GetSkuId(sku)];
            const int amount = std::min(SkuExtensions::GetAmount(sku), rest);
            if (amount > 0) {
                rest -= amount;
                _rewardClaim->Claim(
                    {{SkuExtensions::Create(SkuExtensions::GetSkuId(sku), amount)}, RoundCompletionReward});
            }
        }
    };
    // Begun with the round's own transaction, if there is one, which is why Close may not have
    // reset it yet.
    auto transaction = _storage->BeginTransaction(ActionClaimRewards, _progress->CurrentRoundTransaction());
    // Bingos come first and so take their share before a group can use it up.
    if (bingoRewards) {
        auto context = _balanceContext->CreateContext("Round - Bingos", ActionClaimRewards, roundId);
        claim(*bingoRewards);
    }
    for (const auto& group : groupedRewards) {
        auto context = _balanceContext->CreateContext(BalanceSourceOf(group.Source), ActionClaimRewards, roundId,
                                                      group.SourceIndex);
        claim(SkuExtensions::ToCollection(group.Amounts, RoundCompletionReward));
    }
    {
        auto context = _balanceContext->CreateContext("Round", ActionClaimRewards, roundId);
        // Whatever no bingo or group has accounted for is paid here, so the claims add up to the
        // whole reward.
        for (const auto& [skuId, amount] : left) {
            if (amount > 0) {
                _rewardClaim->Claim({{SkuExtensions::Create(skuId, amount)}, RoundCompletionReward});
            }
        }
    }
    transaction.Commit();
}

// Waits for the summary, but keeps its failure aside until the round is closed. A cancelled call
// throws before that and doesn't close the round.
Task<> RoundResultsService::ShowSummaryAsync(RoundSummaryPresentationOptions options, CancellationToken token) {
    // The summary doesn't need the selection any more: it takes the mode from _results.
    _modes->ResetSelectedMode();
    auto shown = co_await Settled(TryShowSummaryAsync(options, token));
    token.ThrowIfCancelled();
    _wasSummaryShown = shown.IsCompleted() && shown.Value();
    Close(RoundExitReason::Finished);
    // Throws only now if the summary has failed: the round is over, and paid, even so.
    shown.Rethrow();
}

// Returns whether the popup was shown. Without results, or with neither progress nor rewards,
// there is nothing to show.
Task<bool> RoundResultsService::TryShowSummaryAsync(RoundSummaryPresentationOptions options, CancellationToken token) {
    if (!_results) {
        co_return false;
    }
    // A copy, because the quests' rewards are added for display only and must not get into
    // _results.
    auto rewards = _results->Rewards;
    if (_quests) {
        std::ranges::move(_quests->GetPendingRewards(), std::back_inserter(rewards.Skus));
    }
    // Even a single point of progress shows the summary without rewards. This reads the round's
    // progress, so Close has to wait until afterwards.
    if (_progress->CurrentProgressInRound() < 1 && rewards.Skus.empty()) {
        co_return false;
    }
    // Held until the popup's task is done, then released at the end of the scope, also when
    // showing it throws.
    auto lock = _lobbyGate->Lock();
    co_await _showPopup->ShowAsync<RoundSummary::SummaryPopupController>(
        {.StartRoomTarget = _results->StartRoomTarget,
         .StartRoomTargetProgress = _results->StartRoomTargetProgress,
         .RoomsCompletionResult = _results->RoomsCompletionResult,
         .Rewards = std::move(rewards),
         .SelectedModeId = _results->ModeId,
         .RewardsMultipliers = _results->RewardsMultipliers,
         .CompletedRoomNumber = _results->RoomNumber,
         .BingosInRound = _results->BingosInRound,
         .Options = options},
        token, ShowingBehaviour::Layer());
    co_return true;
}

void RoundResultsService::CompleteWithoutResults(RoundExitReason exitReason) {
    // Otherwise the value from an earlier round would remain.
    _wasRoomCompleted = false;
    Close(exitReason);
    _modes->ResetSelectedMode();
}

// Resets first, so that whoever receives the event finds no progress and no transaction of the
// finished round.
void RoundResultsService::Close(RoundExitReason reason) {
    _progress->ResetCurrentProgressInRound();
    _events->Publish(GlobalRoundCompletedEvent{reason});
}

}  // namespace Kavo::Features::Room
