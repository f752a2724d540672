#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Features/Leagues/Cheats/LeaguesMocks.h"

namespace Kavo::Features::Leagues {

// Shows the state of the leagues, and plays a cycle against bots while a mock scenario is applied.
class LeaguesCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    LeaguesCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Lazy<LeaguesService> service,
                            Lazy<LeaguesFeatureConfiguration> configuration, Lazy<LeaguesLocalState> localState,
                            Lazy<LeaguesRoundSimulator> simulator, Ref<LeaguesMockSourceHolder> mock)
        : BaseCheatsTabHandler(std::move(registry)),
          _service(std::move(service)),
          _configuration(std::move(configuration)),
          _localState(std::move(localState)),
          _simulator(std::move(simulator)),
          _mock(std::move(mock)) {}

    void Activate(SceneObject& content) override;
    void Deactivate() override;

private:
    std::string TabId() const override { return "Leagues"; }
    int TabPriority() const override { return 5; }
    void BuildContent() override;
    void RefreshInfo();
    void CreditPendingRounds();
    // Calls `action`, or says in the panel that no mock scenario is applied.
    void WithMock(const std::function<void(MockLeaguesStateSource&)>& action);
    std::string DescribeConfiguration() const;
    std::string DescribeLocalState() const;
    std::string DescribeLeaderboard() const;

    Lazy<LeaguesService> _service;
    Lazy<LeaguesFeatureConfiguration> _configuration;
    Lazy<LeaguesLocalState> _localState;
    Lazy<LeaguesRoundSimulator> _simulator;
    Ref<LeaguesMockSourceHolder> _mock;
    OrderedMap<std::string, Handle<Label>> _infos;
    Handle<Label> _status;
    Subscription _changed;
};

}  // namespace Kavo::Features::Leagues
