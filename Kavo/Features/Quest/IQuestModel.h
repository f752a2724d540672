#pragma once

#include "Kavo/Core/FeatureManager/Api/DailyQuestsDataModels.h"

namespace Kavo::Features::Quest {

// What earns quest points; the same numbers as the configuration's targets have.
enum class QuestObjectiveType : std::int32_t { None, Bingo, Daub, PowerUp, Purchase, Round, Character, AddFriend };
BOOST_DESCRIBE_ENUM(QuestObjectiveType, None, Bingo, Daub, PowerUp, Purchase, Round, Character, AddFriend)

enum class QuestStatus : std::int32_t { Active, Completed };
BOOST_DESCRIBE_ENUM(QuestStatus, Active, Completed)

struct QuestTargetProgress {
    DailyQuestsTargetDataModel Target;
    // In points; may be more than the target asks for.
    int CurrentProgress = 0;

    QuestObjectiveType TargetType() const { return static_cast<QuestObjectiveType>(Target.TargetType); }
    bool IsCompleted() const { return CurrentProgress >= Target.TargetPoints; }
};

struct QuestState {
    // The quest's reward is registered under this id, too.
    std::string QuestId;
    int Order = 0;
    QuestStatus Status = QuestStatus::Active;
    std::vector<QuestTargetProgress> TargetsProgress;
};

// The quest that the player works on. One quest follows the other, until the chain of the event is done.
class IQuestModel : public virtual IReactiveModel {
public:
    // The id of the event; empty without one.
    virtual const std::string& EventId() const = 0;
    virtual void SetEventId(std::string eventId) = 0;

    // The returned quest never changes: another object replaces it. Null without a quest.
    virtual Ref<const QuestState> ActiveQuest() const = 0;
    bool HasActiveQuest() const { return ActiveQuest() != nullptr; }
    virtual void Init(QuestState quest) = 0;
    // UpdateProgress() and SetCompleted() do nothing without a quest. UpdateProgress() also ignores a target that the
    // quest doesn't have.
    virtual void UpdateProgress(std::size_t targetIndex, int delta) = 0;
    virtual void SetCompleted() = 0;
    virtual bool AllTargetsCompleted() const = 0;

    // Whether the chain is done, so that there is no quest any more.
    virtual bool AllQuestsCompleted() const = 0;
    virtual void SetAllQuestsCompleted() = 0;
    virtual void Clear() = 0;
};

}  // namespace Kavo::Features::Quest
