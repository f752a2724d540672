#pragma once

#include "Kavo/Core/FeatureManager/IFeatureRefreshRequester.h"
#include "Kavo/Features/Leagues/LeaguesFeature.h"

namespace Kavo::Features::Leagues {

// Gives the leagues the state that the server has counted. The developers' panel can put another source in its place.
class ILeaguesStateSource {
public:
    virtual ~ILeaguesStateSource() = default;
    virtual Event<>& Changed() = 0;
    // Null before the server's first answer.
    virtual Ref<const LeaguesStateDataModel> GetState(const std::string& eventId) const = 0;
    virtual void RequestRefresh(const std::string& eventId) = 0;
};

class RemoteLeaguesStateSource final : public Object, public ILeaguesStateSource {
public:
    RemoteLeaguesStateSource(Ref<LeaguesState> state, Ref<IFeatureRefreshRequester> refreshes)
        : _state(std::move(state)), _refreshes(std::move(refreshes)) {}

    Event<>& Changed() override { return _state->Changed(); }
    Ref<const LeaguesStateDataModel> GetState(const std::string& eventId) const override {
        return _state->GetRemote(eventId);
    }
    void RequestRefresh(const std::string& eventId) override {
        _refreshes->RequestRefresh(LeaguesFeatureConfiguration::ConfigKey, eventId, RefreshMode::Default);
    }

private:
    Ref<LeaguesState> _state;
    Ref<IFeatureRefreshRequester> _refreshes;
};

}  // namespace Kavo::Features::Leagues
