#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"

// The feature "daily_quests".
namespace Kavo::Core {

enum class DailyQuestsTargetType : std::int32_t {
    Bingo = 1,
    Daub = 2,
    PowerUp = 3,
    Purchase = 4,
    Round = 5,
    Character = 6,
    AddFriend = 7,
};
BOOST_DESCRIBE_ENUM(DailyQuestsTargetType, Bingo, Daub, PowerUp, Purchase, Round, Character, AddFriend)
inline Enums::WireTexts WireNames(DailyQuestsTargetType) {
    return {};
}

// Which of the player's actions count, and how often. The lists narrow that down; an empty one allows everything.
struct DailyQuestsTargetDataModel {
    DailyQuestsTargetType TargetType = DailyQuestsTargetType::Bingo;
    std::optional<std::string> TargetId;
    int PointPerAction = 0;
    int TargetPoints = 0;
    std::optional<int> TimeInMinutes;
    std::vector<int> Cells;            // for bingos and daubs
    std::vector<int> Numbers;          // for daubs
    std::vector<std::string> Types;    // for power-ups; in upper or lower case
    std::vector<std::int64_t> SkuIds;  // for purchases

    static constexpr auto JsonRules = Json::Wire(Json::Member(&DailyQuestsTargetDataModel::Cells, Json::OmitDefault),
                                                 Json::Member(&DailyQuestsTargetDataModel::Numbers, Json::OmitDefault),
                                                 Json::Member(&DailyQuestsTargetDataModel::Types, Json::OmitDefault),
                                                 Json::Member(&DailyQuestsTargetDataModel::SkuIds, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(DailyQuestsTargetDataModel, (),
                      (TargetType, TargetId, PointPerAction, TargetPoints, TimeInMinutes, Cells, Numbers, Types,
                       SkuIds))

}  // namespace Kavo::Core

template <>
struct Base::Json::Codec<Base::Ref<Kavo::Core::DailyQuestsTargetDataModel>> {
    static JsonValue Write(const Ref<Kavo::Core::DailyQuestsTargetDataModel>& target);
    static Ref<Kavo::Core::DailyQuestsTargetDataModel> Read(const JsonValue& json);
};

namespace Kavo::Core {

struct DailyQuestsQuestDataModel {
    std::optional<int> Order;
    // Null for a kind that this version doesn't know.
    std::vector<Ref<DailyQuestsTargetDataModel>> Targets;
    std::optional<std::vector<SkuItemDataModel>> Rewards;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&DailyQuestsQuestDataModel::Targets, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(DailyQuestsQuestDataModel, (), (Order, Targets, Rewards))

struct DailyQuestsClientConfigurationDataModel {
    std::vector<DailyQuestsQuestDataModel> Quests;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&DailyQuestsClientConfigurationDataModel::Quests, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(DailyQuestsClientConfigurationDataModel, (), (Quests))

}  // namespace Kavo::Core
