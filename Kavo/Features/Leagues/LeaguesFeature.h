#pragma once

#include "Kavo/Core/FeatureManager/Api/LeaguesDataModels.h"
#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/FeatureEligibilityTracker.h"
#include "Kavo/Core/FeatureManager/RemoteFeatureState.h"

// The leagues: in each cycle players compete for points from their rounds. What the server says of them, and what the
// game remembers.
namespace Kavo::Features::Leagues {

class LeaguesFeatureConfiguration final : public FeatureConfiguration<LeaguesClientConfigurationDataModel> {
public:
    static constexpr auto ConfigKey = "leagues";
    std::string Key() const override { return ConfigKey; }

private:
    bool IsValid(const LeaguesClientConfigurationDataModel& data) const override { return !data.Leagues.empty(); }
};

// The player's leagues of this cycle and the last one, with the points that the server has counted.
class LeaguesState final : public RemoteFeatureState<LeaguesStateDataModel> {
public:
    std::string FeatureKey() const override { return LeaguesFeatureConfiguration::ConfigKey; }
};

// A round that was scored here and isn't confirmed by the server yet.
struct PendingRoundDto {
    std::string RoundId;
    // Empty if the player had no league yet.
    std::optional<std::string> LeagueId;
    std::int64_t Points = 0;
    UtcTime SentAtUtc = SmallestTime;  // by the device's clock

    static constexpr auto JsonRules = Json::Stored(Json::SnakeCase);
};
BOOST_DESCRIBE_STRUCT(PendingRoundDto, (), (RoundId, LeagueId, Points, SentAtUtc))

struct LeaguesLocalStateDto {
    // The configuration of each league that the player has been in, from which the league's result is worked out. The
    // server may no longer send it by then.
    std::vector<LeagueConfigDataModel> LeagueHistory;
    std::vector<std::string> GrantedRewardLeagueIds;
    std::vector<std::string> ShownResultLeagueIds;
    std::vector<PendingRoundDto> PendingRounds;  // oldest first

    static constexpr auto JsonRules = Json::Stored(Json::SnakeCase);
};
BOOST_DESCRIBE_STRUCT(LeaguesLocalStateDto, (),
                      (LeagueHistory, GrantedRewardLeagueIds, ShownResultLeagueIds, PendingRounds))

class LeaguesLocalState final : public FeatureState<LeaguesLocalStateDto> {
public:
    std::string Key() const override { return "local/leagues_local"; }

private:
    void Initialize(Ref<LeaguesLocalStateDto> data) override {
        SetData(data ? std::move(data) : std::make_shared<LeaguesLocalStateDto>());
    }
};

class LeaguesEligibilityTracker final : public FeatureEligibilityTracker {
public:
    LeaguesEligibilityTracker(const Ref<LeaguesFeatureConfiguration>& configuration,
                              Ref<IFeatureEligibilityService> eligibility, Ref<IFeatureRoomProgressProvider> room)
        : FeatureEligibilityTracker(configuration, std::move(eligibility), std::move(room)) {}
};

}  // namespace Kavo::Features::Leagues
