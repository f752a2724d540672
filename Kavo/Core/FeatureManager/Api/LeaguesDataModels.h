#pragma once

#include "Base/SoundList.h"
#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"

// The feature "leagues". Times are unix milliseconds, and so are durations.
namespace Kavo::Core {

struct LeaguesScoringDataModel {
    std::int64_t PointsPerDaub = 0;
    std::int64_t PointsPerBingo = 0;
    OrderedMap<std::string, std::int64_t> ModeMultipliers;  // by the number of the round's mode
    std::vector<std::string> ExcludedRoomIds;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&LeaguesScoringDataModel::ExcludedRoomIds, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(LeaguesScoringDataModel, (), (PointsPerDaub, PointsPerBingo, ModeMultipliers, ExcludedRoomIds))

struct LeaguesPlacementRewardDataModel {
    int Place = 0;  // from 1
    std::vector<SkuItemDataModel> Rewards;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(LeaguesPlacementRewardDataModel, (), (Place, Rewards))

struct LeagueConfigDataModel {
    std::string LeagueId;
    int LeagueLevel = 0;
    int PromotionPct = 0;  // of the players, from the top
    int DemotionPct = 0;   // from the bottom
    int WinnerPlaces = 0;
    std::vector<LeaguesPlacementRewardDataModel> PlacementRewards;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(LeagueConfigDataModel, (),
                      (LeagueId, LeagueLevel, PromotionPct, DemotionPct, WinnerPlaces, PlacementRewards))

// One cycle of the leagues.
struct LeaguesClientConfigurationDataModel {
    std::int64_t EventStartTs = 0;
    std::int64_t EventEndTs = 0;
    std::int64_t FinalizingDuration = 0;  // after the end, while the results are worked out
    int BucketCapacity = 0;               // players who compete with each other
    bool Hidden = false;                  // points count, but the player doesn't see them
    LeaguesScoringDataModel Scoring;
    std::vector<LeagueConfigDataModel> Leagues;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(LeaguesClientConfigurationDataModel, (),
                      (EventStartTs, EventEndTs, FinalizingDuration, BucketCapacity, Hidden, Scoring, Leagues))

// A player of a league. The ranking, and so the prizes, go by the first three members: if one of these can't be read,
// the league's whole state is refused.
struct LeaguesEntryDataModel {
    std::string UserId;
    std::int64_t Points = 0;
    std::optional<std::int64_t> LastUpdateTs;
    SoundValue<std::string> Name;
    SoundValue<std::string> AvatarId;
    SoundValue<std::string> AvatarType;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&LeaguesEntryDataModel::Name, Json::OmitDefault),
                                                 Json::Member(&LeaguesEntryDataModel::AvatarId, Json::OmitDefault),
                                                 Json::Member(&LeaguesEntryDataModel::AvatarType, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(LeaguesEntryDataModel, (), (UserId, Points, LastUpdateTs, Name, AvatarId, AvatarType))

// The player himself, as far as the server has counted.
struct LeaguesMeDataModel {
    std::int64_t Points = 0;
    std::optional<std::string> LastRoundId;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(LeaguesMeDataModel, (), (Points, LastRoundId))

struct LeagueStateDataModel {
    std::string LeagueId;
    std::string BucketId;
    int LeagueLevel = 0;
    std::vector<LeaguesEntryDataModel> Entries;
    std::optional<LeaguesMeDataModel> Me;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&LeagueStateDataModel::Entries, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(LeagueStateDataModel, (), (LeagueId, BucketId, LeagueLevel, Entries, Me))

// The server's state: this cycle's league and the last one's.
struct LeaguesStateDataModel {
    int LeagueLevel = 0;
    std::optional<LeagueStateDataModel> Current;
    std::optional<LeagueStateDataModel> Previous;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(LeaguesStateDataModel, (), (LeagueLevel, Current, Previous))

}  // namespace Kavo::Core
