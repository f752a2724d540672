/*
 * Adds quest points to the active quest, claims the reward of each quest that they complete, and
 * queues what the quest bar has to play back. Points of a round gather in the accumulator until
 * OnRoundComplete; outside a round, HandleMatch adds them at once. Both ways go through Change,
 * which saves or rolls back, and Distribute, which moves from quest to quest. `_claimed` tells
 * Change whether a failed change had paid something.
 */
#include "Kavo/Features/Quest/QuestProgressManager.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::Quest {

void QuestProgressAccumulator::RecordAction(int questPointsPerAction, int multiplier) {
    using Limits = std::numeric_limits<int>;
    // Multiplied in 64 bits and then clamped, because the product of two ints can overflow. 3
    // points at a multiplier of 2 add 6 here, and 3 to the sum before the multiplier.
    const auto points = std::int64_t{questPointsPerAction} * multiplier;
    _pointsBeforeMultiplier = SkuExtensions::Sum(_pointsBeforeMultiplier, questPointsPerAction);
    _points =
        SkuExtensions::Sum(_points, static_cast<int>(std::clamp<std::int64_t>(points, Limits::min(), Limits::max())));
}

int QuestProgressManager::ModeMultiplier() const {
    const auto mode = _modes->GetSelectedMode();
    const auto multipliers = mode ? mode->RewardsMultipliers : OrderedMap<SkuId, int>();
    const auto found = multipliers.find(SkuId::QuestToken);
    // Without a selected mode, or without an entry for QuestToken, the points count once.
    return found == multipliers.end() ? 1 : found->second;
}

void QuestProgressManager::HandleMatch(std::size_t targetIndex) {
    const auto quest = _quests->ActiveQuest();
    if (!quest || targetIndex >= quest->TargetsProgress.size() || quest->TargetsProgress[targetIndex].IsCompleted()) {
        return;
    }
    const int points = quest->TargetsProgress[targetIndex].Target.PointPerAction;
    // During a round, the target only decides how many points are recorded; Distribute later gives
    // the sum to first targets.
    if (_accumulator.IsActive()) {
        _accumulator.RecordAction(points, ModeMultiplier());
    } else {
        UpdateQuestProgress(targetIndex, points);
    }
}

void QuestProgressManager::OnRoundComplete(Room::RoundExitReason exitReason) {
    // Read before Deactivate, which resets the state that ShouldApply checks but leaves the sums.
    const bool counts = exitReason == Room::RoundExitReason::Finished && _accumulator.ShouldApply();
    _accumulator.Deactivate();
    if (counts && _quests->HasActiveQuest()) {
        _roundPoints = SkuExtensions::Sum(_roundPoints, std::max(_accumulator.TotalQuestPoints(), 0));
        DistributeRoundPoints();
    }
}

void QuestProgressManager::DistributeRoundPoints() {
    Change([this] { Distribute(_roundPoints); });
    // Not reached when Change throws, so the points are kept for another try.
    _roundPoints = 0;
}

std::vector<SkuItemDataModel> QuestProgressManager::GetPendingRewards() const {
    // The event of the quests may have ended during the round.
    const bool counts = _accumulator.ShouldApply() && _quests->HasActiveQuest();
    const int points = counts ? _accumulator.TotalQuestPointsBeforeMultiplier() : 0;
    return points < 1 ? std::vector<SkuItemDataModel>() : std::vector{SkuExtensions::Create(SkuId::QuestToken, points)};
}

bool QuestProgressManager::UpdateQuestProgress(std::size_t targetIndex, int delta) {
    const auto quest = _quests->ActiveQuest();
    if (!quest || targetIndex >= quest->TargetsProgress.size()) {
        return false;
    }
    // Distribute gets 0 points here, but it still claims the quest if the added progress was
    // enough.
    Change([&] {
        AddProgress(*quest, targetIndex, delta);
        Distribute(0);
    });
    return !_claimed.empty();
}

void QuestProgressManager::CompleteFullQuest() {
    if (_accumulator.IsActive()) {
        return;
    }
    if (_quests->AllTargetsCompleted()) {
        UpdateQuestProgress(0, 0);
    }
    if (_roundPoints > 0 && _quests->HasActiveQuest()) {
        DistributeRoundPoints();
    }
}

void QuestProgressManager::Change(const std::function<void()>& change) {
    const auto quest = _quests->ActiveQuest();
    // A copy, because activating a next quest can take it out of the queue. For the updates, their
    // number is enough, as the change only appends.
    const auto remaining = _queue->Remaining();
    const auto updates = _visualUpdates->PendingUpdates().size();
    _claimed.clear();
    try {
        _persistence->SaveWith(change);
    } catch (...) {
        // Nothing was paid, so the points may stay in the model, and the quests are saved once
        // more without the change.
        if (_claimed.empty()) {
            _persistence->Save();
            return;
        }
        _visualUpdates->Truncate(updates);
        _queue->LoadQuests(remaining);
        _quests->Init(*quest);
        throw;
    }
}

void QuestProgressManager::Distribute(int points) {
    bool isNext = false;
    for (auto quest = _quests->ActiveQuest(); quest && quest->Status == QuestStatus::Active;
         quest = _quests->ActiveQuest()) {
        const auto& first = quest->TargetsProgress.front();
        const auto missing = std::int64_t{first.Target.TargetPoints} - first.CurrentProgress;
        // With 7 points, a quest at 8 of 10 takes 2, the next one takes the 4 it needs, and 1 is
        // left for the third. A target that has too much already takes 0.
        const int delta = static_cast<int>(std::clamp<std::int64_t>(missing, 0, std::max(points, 0)));
        // A quest that has just become active gets an update even without points, so that the bar
        // switches to it.
        if (delta > 0 || isNext) {
            AddProgress(*quest, 0, delta);
            points -= delta;
        }
        if (!_quests->AllTargetsCompleted()) {
            return;
        }
        Claim(*quest);
        // QuestService hears of this, and activates the next quest before the call returns.
        _quests->SetCompleted();
        isNext = true;
    }
}

void QuestProgressManager::AddProgress(const QuestState& quest, std::size_t targetIndex, int delta) {
    // Stores the target as it is now, because another quest may be active when the bar plays this.
    _visualUpdates->Enqueue({quest.QuestId, delta, quest.TargetsProgress[targetIndex].Target.TargetPoints});
    _quests->UpdateProgress(targetIndex, delta);
}

void QuestProgressManager::Claim(const QuestState& quest) {
    // Noted before the claim, so that Change also rolls back when the claim itself throws.
    _claimed.push_back(quest.QuestId);
    const auto context =
        _balanceContext->CreateContext("Quest", SkuSystem::BalanceMovementConsts::ActionMilestoneComplete,
                                       SkuSystem::BalanceMovementConsts::SourceIdTbd, quest.Order);
    _rewardClaim->ClaimAsPending(quest.QuestId);
}

void QuestProgressManager::SeedVisualState(const QuestState& quest) {
    const auto& first = quest.TargetsProgress.front();
    _visualUpdates->SetVisualState({quest.QuestId, first.CurrentProgress, first.Target.TargetPoints});
}

void QuestProgressManager::ClearVisualState() {
    // Nobody will show these rewards any more, so they are added to the counters now.
    for (const auto& update : _visualUpdates->TakeAllUpdates()) {
        _pending->ConfirmAll(update.QuestId);
    }
    _visualUpdates->SetVisualState({});
    _roundPoints = 0;
}

}  // namespace Kavo::Features::Quest
