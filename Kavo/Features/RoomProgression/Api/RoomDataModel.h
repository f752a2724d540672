#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"
#include "Kavo/Features/RoomProgression/Api/RoomModulesDataModel.h"

// A room, as the server sends it, the game ships it and the device stores it. Values that the game doesn't use are kept
// all the same.
namespace Kavo::Features::RoomProgression {

enum class RoomDtoType : std::int32_t { Default, Mcm, DaubAndFill };
BOOST_DESCRIBE_ENUM(RoomDtoType, Default, Mcm, DaubAndFill)

struct RoomSkinDataModel {
    std::string Id;
    std::string TargetUnit;  // names the target's icon
    std::string CloseToCompletionEffect;
    std::string CompletionAnimation;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(RoomSkinDataModel, (), (Id, TargetUnit, CloseToCompletionEffect, CompletionAnimation))

struct BcsModeDtoBaseBingoRewardsDataModel {
    std::optional<std::vector<SkuItemDataModel>> Skus;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(BcsModeDtoBaseBingoRewardsDataModel, (), (Skus))

struct BcsModeDtoBaseEpicWinRewardsDataModel {
    std::optional<std::vector<SkuItemDataModel>> Skus;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(BcsModeDtoBaseEpicWinRewardsDataModel, (), (Skus))

// A way to play the room: dearer ones multiply its rewards.
struct BcsModeDataModel {
    std::optional<int> Id;  // 1 is the usual one
    std::optional<bool> Locked;
    std::optional<std::string> ModeNameLocKey;
    std::optional<std::string> UnlockFromLocKey;
    std::optional<int> UnlockedFrom;  // a room number
    std::optional<std::vector<int>> CardsPrice;
    std::optional<int> RoundCost;                                       // coins
    std::optional<OrderedMap<std::string, double>> RewardsMultipliers;  // by SKU id, in decimal
    std::optional<BcsModeDtoBaseBingoRewardsDataModel> BaseBingoRewards;
    std::optional<BcsModeDtoBaseEpicWinRewardsDataModel> BaseEpicWinRewards;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(BcsModeDataModel, (),
                      (Id, Locked, ModeNameLocKey, UnlockFromLocKey, UnlockedFrom, CardsPrice, RoundCost,
                       RewardsMultipliers, BaseBingoRewards, BaseEpicWinRewards))

// What a card's first bingo pays, and each further one.
struct BaseBingoRewardsDataModel {
    std::optional<std::vector<SkuItemDataModel>> Unique;
    std::optional<std::vector<SkuItemDataModel>> Extra;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(BaseBingoRewardsDataModel, (), (Unique, Extra))

struct AnnouncementDataModel {
    std::optional<std::string> FeatureId;
    std::optional<int> UnlockRoomNumber;
    std::optional<bool> HasUnlockState;
    std::optional<std::string> TipId;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(AnnouncementDataModel, (), (FeatureId, UnlockRoomNumber, HasUnlockState, TipId))

// What the player can choose before a round, and what he can win. A mode's place in the list is its index.
struct BcsDataModel {
    std::optional<std::vector<int>> AllowedCardsCount;
    std::optional<std::vector<BcsModeDataModel>> Modes;
    std::optional<std::vector<SkuItemDataModel>> RoomTargets;
    std::optional<std::vector<SkuItemDataModel>> RoomCompletionRewards;
    std::optional<BaseBingoRewardsDataModel> BaseBingoRewards;
    std::optional<std::vector<SkuItemDataModel>> BaseRoundCompletionRewards;
    std::optional<AnnouncementDataModel> Announcement;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(BcsDataModel, (),
                      (AllowedCardsCount, Modes, RoomTargets, RoomCompletionRewards, BaseBingoRewards,
                       BaseRoundCompletionRewards, Announcement))

struct RoomDtoRewardsDataModel {
    std::optional<std::vector<OrderedMap<std::string, JsonValue>>> PotentialModeRewards;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(RoomDtoRewardsDataModel, (), (PotentialModeRewards))

struct RoomDataModel {
    int RoomNumber = 0;  // from 1
    std::string RoomId;
    RoomDtoType Type = RoomDtoType::Default;
    std::string Name;
    RoomSkinDataModel Skin;
    BcsDataModel Bcs;
    RoomModulesDataModel Modules;
    std::optional<RoomDtoRewardsDataModel> Rewards;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(RoomDataModel, (), (RoomNumber, RoomId, Type, Name, Skin, Bcs, Modules, Rewards))

struct RoomSequenceDataModel {
    std::vector<RoomDataModel> Rooms;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(RoomSequenceDataModel, (), (Rooms))

}  // namespace Kavo::Features::RoomProgression
