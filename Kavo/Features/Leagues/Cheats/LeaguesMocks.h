#pragma once

#include "Base/EventBus.h"
#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlayCheat.h"
#include "Kavo/Features/Leagues/LeaguesService.h"

// Leagues against bots, on this device alone.
namespace Kavo::Features::Leagues {

namespace LeaguesMockStates {

inline constexpr int LastRank = 30;
inline constexpr int LeagueCount = 4;

LeaguesClientConfigurationDataModel Configuration(std::int64_t nowMs, std::int64_t eventEndTs,
                                                  std::int64_t finalizingDurationMs, bool isHidden);
// A league with the player at `myRank` among bots. Each rank has 50 points fewer than the one above it.
LeaguesStateDataModel Bucket(const LeaguesClientConfigurationDataModel& configuration, const std::string& myUserId,
                             int myRank, std::int64_t nowMs, int leagueLevel);

}  // namespace LeaguesMockStates

// Stands in for the server's count of points, which changes only through the functions below.
class MockLeaguesStateSource final : public Object, public ILeaguesStateSource {
public:
    MockLeaguesStateSource(LeaguesStateDataModel state, LeaguesClientConfigurationDataModel configuration,
                           std::string myUserId)
        : _state(std::make_shared<const LeaguesStateDataModel>(std::move(state))),
          _configuration(std::move(configuration)),
          _myUserId(std::move(myUserId)) {}

    Event<>& Changed() override { return _changed; }
    Ref<const LeaguesStateDataModel> GetState(const std::string&) const override { return _state; }
    void RequestRefresh(const std::string&) override {}

    void StartCycle(int leagueLevel, int myRank);
    // Adds the points, and confirms the round and all before it. Without a running cycle, CreditRound(), AddBotPoints()
    // and EndCycle() do nothing.
    void CreditRound(const std::string& roundId, std::int64_t points);
    void AddBotPoints();
    // Promotes, keeps or demotes the player by his rank.
    void EndCycle();

private:
    const LeagueConfigDataModel& LeagueOf(int level) const;
    void SetState(LeaguesStateDataModel state);

    Ref<const LeaguesStateDataModel> _state;
    LeaguesClientConfigurationDataModel _configuration;
    std::string _myUserId;
    Event<> _changed;
};

// Holds the source of the applied mock scenario; null without one.
class LeaguesMockSourceHolder final : public Object {
public:
    Ref<MockLeaguesStateSource> Source;
};

// Has the leagues score a round that nobody played.
class LeaguesRoundSimulator final : public Object {
public:
    explicit LeaguesRoundSimulator(Ref<IEventBus> events) : _events(std::move(events)) {}
    // Returns the round's id.
    std::string SimulateRound(int daubCount, int bingoCount, int modeId);

private:
    Ref<IEventBus> _events;
};

class LeaguesOverlayCheat final : public FeatureOverlayCheat<LeaguesClientConfigurationDataModel> {
public:
    LeaguesOverlayCheat(Ref<LeaguesFeatureConfiguration> configuration, Ref<IFeatureOverlay> overlay,
                        Ref<LeaguesService> service, Ref<LeaguesLocalState> localState, Ref<IUserDataProvider> user,
                        Ref<LeaguesMockSourceHolder> holder)
        : FeatureOverlayCheat(configuration, overlay),
          _configuration(std::move(configuration)),
          _overlay(std::move(overlay)),
          _service(std::move(service)),
          _localState(std::move(localState)),
          _user(std::move(user)),
          _holder(std::move(holder)) {}

    std::string Title() const override { return "Leagues"; }

private:
    std::vector<Builder> CreateScenarios() override;
    void OnOverlayChanged(const Scenario& applied) override;
    void StartMock(const std::string& eventId, const LeaguesClientConfigurationDataModel& data);
    void StopMock();
    bool AreServerEntriesHidden() const;

    Ref<LeaguesFeatureConfiguration> _configuration;
    Ref<IFeatureOverlay> _overlay;
    Ref<LeaguesService> _service;
    Ref<LeaguesLocalState> _localState;
    Ref<IUserDataProvider> _user;
    Ref<LeaguesMockSourceHolder> _holder;
    std::optional<std::string> _appliedEventId;
    Ref<LeaguesLocalStateDto> _mockLocalData;
    // Whether this class has hidden the server's entries; false if the developer had hidden them before.
    bool _hidesServerEntries = false;
};

}  // namespace Kavo::Features::Leagues
