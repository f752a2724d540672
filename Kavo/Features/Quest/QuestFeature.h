#pragma once

#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/FeatureEligibilityTracker.h"
#include "Kavo/Core/FeatureManager/FeatureState.h"
#include "Kavo/Core/FeatureManager/IFeatureEventRequestParametersProvider.h"
#include "Kavo/Features/Quest/IQuestModel.h"

// What the server says of the quests, and what the game remembers of the player's way through them.
namespace Kavo::Features::Quest {

namespace QuestUtils {

// The id of a quest, and of its reward.
std::string GetQuestId(std::string_view eventId, int order);

}  // namespace QuestUtils

class QuestFeatureConfiguration final : public FeatureConfiguration<DailyQuestsClientConfigurationDataModel> {
public:
    static constexpr auto ConfigKey = "daily_quests";

    std::string Key() const override { return ConfigKey; }
    // A text that is the same for equal chains. Empty without such an event.
    std::optional<std::string> GetChainSignature(const std::string& eventId) const;
    // Finds a quest in the event's chain; null if none has this id.
    const DailyQuestsQuestDataModel* FindQuest(const std::string& eventId, std::string_view questId) const;

private:
    bool IsValid(const DailyQuestsClientConfigurationDataModel& chain) const override;
};

struct QuestTargetProgressDto {
    int TargetIndex = 0;
    std::optional<std::string> TargetType;
    // The whole target as JSON, so that a new configuration doesn't change a quest that the player works on.
    std::optional<std::string> Target;
    int CurrentProgress = 0;

    static constexpr auto JsonRules =
        Json::Stored(Json::Member(&QuestTargetProgressDto::TargetIndex, Json::Name("targetIndex")),
                     Json::Member(&QuestTargetProgressDto::TargetType, Json::Name("targetType")),
                     Json::Member(&QuestTargetProgressDto::Target, Json::Name("target")),
                     Json::Member(&QuestTargetProgressDto::CurrentProgress, Json::Name("currentProgress")));
};
BOOST_DESCRIBE_STRUCT(QuestTargetProgressDto, (), (TargetIndex, TargetType, Target, CurrentProgress))

// Stores the quest that the player works on, or that he has done the chain. After a reset, only how many chains he has
// done is left.
struct QuestStateDto {
    std::optional<std::string> EventId;
    std::optional<std::string> QuestId;
    int Order = 0;
    std::optional<std::string> Status;
    bool AllQuestsCompleted = false;
    // How often the player has done the chain of the event, and asked for another one.
    int RecompletionIndex = 0;
    // The signature of the chain after which the player has last asked for another one.
    std::optional<std::string> RecompletionChainSignature;
    std::optional<std::vector<QuestTargetProgressDto>> TargetProgress;

    static constexpr auto JsonRules =
        Json::Stored(Json::Member(&QuestStateDto::EventId, Json::Name("eventId")),
                     Json::Member(&QuestStateDto::QuestId, Json::Name("questId")),
                     Json::Member(&QuestStateDto::Order, Json::Name("order")),
                     Json::Member(&QuestStateDto::Status, Json::Name("status")),
                     Json::Member(&QuestStateDto::AllQuestsCompleted, Json::Name("allQuestsCompleted")),
                     Json::Member(&QuestStateDto::RecompletionIndex, Json::Name("recompletionIndex")),
                     Json::Member(&QuestStateDto::RecompletionChainSignature, Json::Name("recompletionChainSignature")),
                     Json::Member(&QuestStateDto::TargetProgress, Json::Name("targetProgress")));
};
BOOST_DESCRIBE_STRUCT(QuestStateDto, (),
                      (EventId, QuestId, Order, Status, AllQuestsCompleted, RecompletionIndex,
                       RecompletionChainSignature, TargetProgress))

class QuestFeatureState final : public FeatureState<QuestStateDto>, public IFeatureEventRequestParametersProvider {
public:
    static constexpr auto Id = "daily_quests";

    std::string Key() const override { return Id; }
    std::string FeatureKey() const override { return Id; }
    // Tells the server how many chains of the event the player has done, so that it sends the next one.
    OrderedMap<std::string, JsonValue> GetEventRequestParameters(const std::string& eventId) const override;
    // Forgets the progress in the chain, but not how many chains were done. Does nothing if the state belongs to
    // another event.
    void ResetEvent(const std::string& eventId) override;
    // How many chains of this event the player has done.
    int RecompletionIndex(const std::string& eventId) const;
};

class QuestEligibilityTracker final : public FeatureEligibilityTracker {
public:
    QuestEligibilityTracker(Ref<QuestFeatureConfiguration> configuration, Ref<IFeatureEligibilityService> eligibility,
                            Ref<IFeatureRoomProgressProvider> room)
        : FeatureEligibilityTracker(std::move(configuration), std::move(eligibility), std::move(room)) {}
};

}  // namespace Kavo::Features::Quest
