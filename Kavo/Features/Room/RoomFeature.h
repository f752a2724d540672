#pragma once

#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/FeatureState.h"

// The server's configuration of the rooms that the game ships, and what the game remembers of the player's way through
// all rooms.
namespace Kavo::Features::Room {

// A folder of rounds inside the room's folder.
struct LocalRoundSetConfig {
    std::string SetFolder;
    std::vector<std::string> RoundFileNames;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&LocalRoundSetConfig::SetFolder, Json::MayBeMissing),
                   Json::Member(&LocalRoundSetConfig::RoundFileNames, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(LocalRoundSetConfig, (), (SetFolder, RoundFileNames))

// One version of a room, known by its file's name.
struct LocalRoomVariantConfig {
    std::string RoomFileName;
    std::vector<LocalRoundSetConfig> RoundSets;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&LocalRoomVariantConfig::RoomFileName, Json::MayBeMissing),
                   Json::Member(&LocalRoomVariantConfig::RoundSets, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(LocalRoomVariantConfig, (), (RoomFileName, RoundSets))

// A room whose rounds the game ships. Players are spread evenly over its variants.
struct LocalRoomConfig {
    int RoomNumber = 0;
    // If true, the game ships only the room's rounds.
    bool ShouldLoadRoomConfigFromServer = false;
    std::vector<LocalRoomVariantConfig> Variants;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&LocalRoomConfig::RoomNumber, Json::MayBeMissing),
                   Json::Member(&LocalRoomConfig::ShouldLoadRoomConfigFromServer, Json::MayBeMissing),
                   Json::Member(&LocalRoomConfig::Variants, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(LocalRoomConfig, (), (RoomNumber, ShouldLoadRoomConfigFromServer, Variants))

struct LocalRoomsConfig {
    std::vector<LocalRoomConfig> Rooms;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&LocalRoomsConfig::Rooms, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(LocalRoomsConfig, (), (Rooms))

class RoomFeatureConfiguration final : public FeatureConfiguration<LocalRoomsConfig> {
public:
    std::string Key() const override { return "room"; }

private:
    // Each player gets one variant of each room, so no room may be without any.
    bool IsValid(const LocalRoomsConfig& config) const override {
        return std::ranges::none_of(config.Rooms, [](const auto& room) { return room.Variants.empty(); });
    }
};

// A feature that was announced to the player, until he has seen it open.
struct WidgetBarUnlockStateDto {
    int UnlockRoomNumber = 0;
    std::string FeatureId;
    bool HasUnlockState = false;
};
BOOST_DESCRIBE_STRUCT(WidgetBarUnlockStateDto, (), (UnlockRoomNumber, FeatureId, HasUnlockState))

struct RoomTargetProgressionDto {
    int CurrentRoomNumber = 1;
    int LastActiveModesCount = 0;
    int CurrentActiveModeId = 1;
    int RoundsPlayedInRoomCount = 0;
    std::optional<std::string> LastPlayedBingoPatternType;
    std::vector<WidgetBarUnlockStateDto> WidgetBarUnlockStates;
};
BOOST_DESCRIBE_STRUCT(RoomTargetProgressionDto, (),
                      (CurrentRoomNumber, LastActiveModesCount, CurrentActiveModeId, RoundsPlayedInRoomCount,
                       LastPlayedBingoPatternType, WidgetBarUnlockStates))

class RoomFeatureState final : public FeatureState<RoomTargetProgressionDto> {
public:
    std::string Key() const override { return "room"; }
};

}  // namespace Kavo::Features::Room
