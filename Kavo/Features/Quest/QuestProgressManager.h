#pragma once

#include "Kavo/Features/Quest/QuestPersistenceManager.h"
#include "Kavo/Features/Quest/QuestQueueModel.h"
#include "Kavo/Features/Quest/QuestVisualUpdateQueueModel.h"
#include "Kavo/Features/Room/Events/GlobalRoundEvents.h"
#include "Kavo/Features/RoundModes/IRoundModesService.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"

namespace Kavo::Features::Quest {

// The points of one round. They count if it has a bingo.
class QuestProgressAccumulator {
public:
    // True from the start of the round to its result.
    bool IsActive() const { return _state != State::Idle; }
    bool ShouldApply() const { return _state == State::ReadyToApply; }
    int TotalQuestPointsBeforeMultiplier() const { return _pointsBeforeMultiplier; }
    int TotalQuestPoints() const { return _points; }

    void Init() { *this = QuestProgressAccumulator(State::Accumulating); }
    void RecordAction(int questPointsPerAction, int multiplier);
    void SetBingoAchieved() { _state = IsActive() ? State::ReadyToApply : _state; }
    void Deactivate() { _state = State::Idle; }

    QuestProgressAccumulator() = default;

private:
    enum class State : std::uint8_t { Idle, Accumulating, ReadyToApply };
    explicit QuestProgressAccumulator(State state) : _state(state) {}

    State _state = State::Idle;
    int _pointsBeforeMultiplier = 0;
    int _points = 0;
};

// Turns what the player does into quest points, and pays the quests that have enough. Points and payments are stored
// together; the rewards are pending until the lobby has shown them.
class IQuestProgressManager {
public:
    virtual ~IQuestProgressManager() = default;

    virtual QuestProgressAccumulator& Accumulator() = 0;
    // The player has done what a target asks for. During a round, the points count only at its end.
    virtual void HandleMatch(std::size_t targetIndex) = 0;
    virtual void OnRoundStarted() = 0;
    virtual void SetBingoAchieved() = 0;
    virtual void OnRoundComplete(Room::RoundExitReason exitReason) = 0;
    // The points that the round has brought so far, for its summary.
    virtual std::vector<SkuItemDataModel> GetPendingRewards() const = 0;
    // Adds the points at once. Returns whether that completed the quest.
    virtual bool UpdateQuestProgress(std::size_t targetIndex, int delta) = 0;
    // Completes a quest that needs no more points, and adds points of a round that couldn't be stored before.
    virtual void CompleteFullQuest() = 0;

    virtual bool HasPendingVisualUpdates() const = 0;
    // Makes the quest bar show the quest as it is now.
    virtual void SeedVisualState(const QuestState& quest) = 0;
    // Makes the quest bar show no quest, and the lobby play nothing back. Points that rounds have left for these quests
    // are lost.
    virtual void ClearVisualState() = 0;
};

class QuestProgressManager final : public Object, public IQuestProgressManager {
public:
    QuestProgressManager(Ref<IQuestModel> quests, Ref<IQuestQueueModel> queue,
                         Ref<QuestVisualUpdateQueueModel> visualUpdates, Ref<IQuestPersistenceManager> persistence,
                         Ref<SkuSystem::IPendingBalanceService> pending,
                         Ref<SkuSystem::IRewardClaimService> rewardClaim,
                         Ref<SkuSystem::IBalanceContext> balanceContext, Ref<RoundModes::IRoundModesService> modes)
        : _quests(std::move(quests)),
          _queue(std::move(queue)),
          _visualUpdates(std::move(visualUpdates)),
          _persistence(std::move(persistence)),
          _pending(std::move(pending)),
          _rewardClaim(std::move(rewardClaim)),
          _balanceContext(std::move(balanceContext)),
          _modes(std::move(modes)) {}

    QuestProgressAccumulator& Accumulator() override { return _accumulator; }
    void HandleMatch(std::size_t targetIndex) override;
    void OnRoundStarted() override { _accumulator.Init(); }
    void SetBingoAchieved() override { _accumulator.SetBingoAchieved(); }
    void OnRoundComplete(Room::RoundExitReason exitReason) override;
    std::vector<SkuItemDataModel> GetPendingRewards() const override;
    bool UpdateQuestProgress(std::size_t targetIndex, int delta) override;
    void CompleteFullQuest() override;
    bool HasPendingVisualUpdates() const override { return _visualUpdates->HasPendingUpdates(); }
    void SeedVisualState(const QuestState& quest) override;
    void ClearVisualState() override;

private:
    int ModeMultiplier() const;
    // Runs the change and stores it. If it can't be stored, a change that pays a quest is undone, and this throws.
    // Points alone hold until they can be stored.
    void Change(const std::function<void()>& change);
    // If the points can't be stored, they wait for the next round or start of the quests.
    void DistributeRoundPoints();
    // The first target of each quest takes what it needs, and leaves the rest to the next quest.
    void Distribute(int points);
    void AddProgress(const QuestState& quest, std::size_t targetIndex, int delta);
    void Claim(const QuestState& quest);

    Ref<IQuestModel> _quests;
    Ref<IQuestQueueModel> _queue;
    Ref<QuestVisualUpdateQueueModel> _visualUpdates;
    Ref<IQuestPersistenceManager> _persistence;
    Ref<SkuSystem::IPendingBalanceService> _pending;
    Ref<SkuSystem::IRewardClaimService> _rewardClaim;
    Ref<SkuSystem::IBalanceContext> _balanceContext;
    Ref<RoundModes::IRoundModesService> _modes;
    QuestProgressAccumulator _accumulator;
    int _roundPoints = 0;               // points that no quest has got yet
    std::vector<std::string> _claimed;  // quests that the running change has paid
};

}  // namespace Kavo::Features::Quest
