#pragma once

namespace Kavo::Features::Quest {

// Points that a quest has got, and that the player hasn't seen arrive yet.
struct QuestVisualUpdate {
    std::string QuestId;
    int Value = 0;              // 0 if the update only shows the next quest
    int RunTargetSnapshot = 0;  // what the quest asked for
};

// What the quest bar shows: a quest, and the player's progress as he has last seen it.
struct QuestVisualState {
    std::string QuestId;
    int Progress = 0;
    int Target = 0;
};

// What the lobby plays back after a round, oldest first, and the progress from which it starts.
class QuestVisualUpdateQueueModel final : public Object {
public:
    using Updates = std::vector<QuestVisualUpdate>;

    bool HasPendingUpdates() const { return !_updates.empty(); }
    const Updates& PendingUpdates() const { return _updates; }
    void Enqueue(QuestVisualUpdate update) { _updates.push_back(std::move(update)); }
    // Returns the updates, and leaves none behind.
    Updates TakeAllUpdates() { return std::exchange(_updates, {}); }
    // Drops the newest updates, until `count` are left.
    void Truncate(std::size_t count) { _updates.resize(std::min(count, _updates.size())); }

    const QuestVisualState& VisualState() const { return _shown; }
    void SetVisualState(QuestVisualState state);

private:
    Updates _updates;
    QuestVisualState _shown;
};

}  // namespace Kavo::Features::Quest
