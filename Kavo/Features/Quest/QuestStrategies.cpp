/*
 * Turns events of a round into indexes of quest targets. Each handler that Start subscribes hands
 * Match an objective type, some with a condition on the target, and Match raises Matched for the
 * target that it finds. The active quest is looked up at each event, so the subscriptions needn't
 * change when the quest does.
 */
#include "Kavo/Features/Quest/QuestStrategies.h"

#include "Kavo/Features/Room/Events/GlobalRoundEvents.h"

namespace Kavo::Features::Quest {

// Whether a target's list allows the value; an empty list allows everything.
template <class T>
static bool Allows(const std::vector<T>& list, const T& value) {
    return list.empty() || std::ranges::find(list, value) != list.end();
}

// Adds to the subscriptions, so a second call needs a Stop() before it, or events would be matched
// twice.
void QuestStrategies::Start() {
    using Self = QuestStrategies;
    _subscriptions.push_back(_events->Subscribe<Room::GlobalBingoEvent>(
        this, [](Self* self, const auto&) { self->Match(QuestObjectiveType::Bingo); }));
    _subscriptions.push_back(_events->Subscribe<Room::GlobalDaubEvent>(this, [](Self* self, const auto& daub) {
        // Both lists must allow the daub: with numbers [7] and cells [3], number 7 on cell 12
        // doesn't count.
        self->Match(QuestObjectiveType::Daub, [&](const auto& target) {
            return Allows(target.Numbers, daub.Number) && Allows(target.Cells, daub.CellIndex);
        });
    }));
    _subscriptions.push_back(_events->Subscribe<Room::GlobalRoundEndedEvent>(
        this, [](Self* self, const auto&) { self->Match(QuestObjectiveType::Round); }));
    _subscriptions.push_back(_events->Subscribe<Room::GlobalCharacterChargedEvent>(
        this, [](Self* self, const auto&) { self->Match(QuestObjectiveType::Character); }));
    _subscriptions.push_back(_events->Subscribe<Room::GlobalPowerUpUsedEvent>(this, [](Self* self, const auto& used) {
        self->Match(QuestObjectiveType::PowerUp, [&](const auto& target) {
            // Case is ignored, so "instantbingo" in the configuration matches "InstantBingo".
            return target.Types.empty() || std::ranges::any_of(target.Types, [&](const auto& type) {
                       return Text::Lower(type) == Text::Lower(used.PowerUpType);
                   });
        });
    }));
}

void QuestStrategies::Match(QuestObjectiveType type, const Condition& accepts) {
    const auto quest = _quests->ActiveQuest();
    if (!quest) {
        return;
    }
    const auto& targets = quest->TargetsProgress;
    // Completed targets are passed over, so a later target of the same type gets its turn.
    const auto match = std::ranges::find_if(targets, [&](const auto& target) {
        return !target.IsCompleted() && target.TargetType() == type && (!accepts || accepts(target.Target));
    });
    if (match != targets.end()) {
        Matched.Raise(static_cast<std::size_t>(match - targets.begin()));
    }
}

}  // namespace Kavo::Features::Quest
