#pragma once

namespace Kavo::Features::Quest {

enum class QuestObjectiveType : std::int32_t { None, Bingo, Daub, PowerUp, Purchase, Round, Character, AddFriend };
BOOST_DESCRIBE_ENUM(QuestObjectiveType, None, Bingo, Daub, PowerUp, Purchase, Round, Character, AddFriend)

// One thing that a quest asks for, and what each time brings.
struct QuestTargetProgress {
    QuestObjectiveType TargetType = QuestObjectiveType::None;
    int PointPerAction = 0;
};

struct QuestState {
    std::vector<QuestTargetProgress> TargetsProgress;
};

// The daily quest that is played. There is no such feature yet: who asks takes an Optional of it.
class IQuestModel {
public:
    virtual ~IQuestModel() = default;
    // Empty without one.
    virtual Ref<const QuestState> ActiveQuest() const = 0;
};

}  // namespace Kavo::Features::Quest
