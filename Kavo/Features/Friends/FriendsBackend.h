#pragma once

#include "Kavo/Core/FeatureManager/IFeatureRefreshRequester.h"
#include "Kavo/Features/Friends/Api/IFriendsCenterApiClient.h"
#include "Kavo/Features/Friends/FriendData.h"
#include "Kavo/Features/Friends/FriendsCenterState.h"

namespace Kavo::Features::Friends {

// Where the friends come from: the server, or a scenario of the developers' panel.
class IFriendsBackend {
public:
    virtual ~IFriendsBackend() = default;
    virtual Ref<FriendsCenterState> State() const = 0;
    virtual Ref<IFriendsCenterApiClient> ApiClient() const = 0;
    // Finds one player or none. Only a cancellation makes it fail.
    virtual Task<std::vector<FriendData>> SearchAsync(std::string playerId, CancellationToken token) = 0;
    virtual void RequestRefresh() = 0;
};

class FriendsBackend final : public Object, public IFriendsBackend {
public:
    static constexpr std::size_t MinPlayerIdLength = 7;
    static constexpr double MinRequestIntervalSeconds = 1;

    FriendsBackend(Ref<FriendsCenterState> state, Ref<IFriendsCenterApiClient> apiClient,
                   Ref<IFeatureRefreshRequester> refreshRequester, Ref<IClock> clock)
        : _state(std::move(state)),
          _apiClient(std::move(apiClient)),
          _refreshRequester(std::move(refreshRequester)),
          _clock(std::move(clock)) {}

    Ref<FriendsCenterState> State() const override { return _state; }
    Ref<IFriendsCenterApiClient> ApiClient() const override { return _apiClient; }
    // Doesn't ask the server for what can't be an id, and pauses between two requests.
    Task<std::vector<FriendData>> SearchAsync(std::string playerId, CancellationToken token) override;
    void RequestRefresh() override;

private:
    Task<FriendData> AskAsync(std::string playerId, CancellationToken token);

    const Ref<FriendsCenterState> _state;
    const Ref<IFriendsCenterApiClient> _apiClient;
    const Ref<IFeatureRefreshRequester> _refreshRequester;
    const Ref<IClock> _clock;
    std::optional<TimeSpan> _lastSearchRequest;
};

}  // namespace Kavo::Features::Friends
