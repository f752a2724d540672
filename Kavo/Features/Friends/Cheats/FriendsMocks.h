/*
 * Lets developers run the friends page on made-up players instead of the server.
 * FriendsOverlayCheat offers the scenarios and tells FriendsService which backend to use. For a
 * mock scenario that is a MockFriendsBackend, which pairs a state of its own with an API client
 * that agrees to each call. Changes thus show in the state alone, while the client supplies the
 * delay and an empty answer.
 */
#pragma once

#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlayCheat.h"
#include "Kavo/Features/Friends/FriendsService.h"

// Friends who exist on this device alone.
namespace Kavo::Features::Friends {

namespace FriendsMockStates {

// Part of all three states, since the other two start from Empty().
inline constexpr int MaxFriendsCount = 100;

// Has players in each list.
FriendsCenterStateDataModel Full();
// Has invites, suggestions and a sent request, but nobody in the list of friends.
FriendsCenterStateDataModel NoFriends();
// Has no players at all, just the limit on friends.
FriendsCenterStateDataModel Empty();

}  // namespace FriendsMockStates

// Agrees to everything, after as long as a server takes.
class MockFriendsCenterApiClient final : public Object, public IFriendsCenterApiClient {
public:
    // In milliseconds. AnswerAsync() divides by 1000.0 to get 0.3 seconds; dividing by the integer
    // 1000 would give 0.
    static constexpr int LatencyMs = 300;

    Task<> SendFriendRequestAsync(MakeFriendRequest, std::string, CancellationToken token) override {
        return AnswerAsync(std::move(token));
    }
    // Answers with a profile without id or name. MockFriendsBackend::SearchAsync() doesn't use it
    // and looks through its own lists.
    Task<UserProfileDataModel> SearchUserAsync(std::string, CancellationToken token) override {
        return AnswerAsync<UserProfileDataModel>(std::move(token));
    }
    Task<> DeleteFriendAsync(std::string, std::string, CancellationToken token) override {
        return AnswerAsync(std::move(token));
    }
    Task<FriendSuggestionsResponse> AcceptFriendSuggestionAsync(MakeFriendRequest, std::string,
                                                                CancellationToken token) override {
        return AnswerAsync<FriendSuggestionsResponse>(std::move(token));
    }
    Task<FriendSuggestionsResponse> DeclineFriendSuggestionAsync(DeclineFriendSuggestionRequest, std::string,
                                                                 CancellationToken token) override {
        return AnswerAsync<FriendSuggestionsResponse>(std::move(token));
    }
    Task<AcceptFriendRequestResponse> AcceptFriendRequestAsync(FriendRequestActionRequest, std::string,
                                                               CancellationToken token) override {
        return AnswerAsync<AcceptFriendRequestResponse>(std::move(token));
    }
    Task<> DeclineFriendRequestAsync(FriendRequestActionRequest, std::string, CancellationToken token) override {
        return AnswerAsync(std::move(token));
    }
    Task<> CancelFriendRequestAsync(FriendRequestActionRequest, std::string, CancellationToken token) override {
        return AnswerAsync(std::move(token));
    }

private:
    // Serves calls with and without a response: for void, TAnswer() is an expression of type void,
    // which co_return accepts. Otherwise the answer is a default one, without players.
    template <class TAnswer = void>
    static Task<TAnswer> AnswerAsync(CancellationToken token) {
        co_await Delay(LatencyMs / 1000.0, std::move(token));
        co_return TAnswer();
    }
};

// Stands in for the server. What the player does holds as long as this object lives.
class MockFriendsBackend final : public Object, public IFriendsBackend {
public:
    explicit MockFriendsBackend(const FriendsCenterStateDataModel& friends);

    Ref<FriendsCenterState> State() const override { return _state; }
    Ref<IFriendsCenterApiClient> ApiClient() const override { return _apiClient; }
    // Finds the players in the lists, and one stranger.
    Task<std::vector<FriendData>> SearchAsync(std::string playerId, CancellationToken token) override;
    // There is no server to ask, so the lists stay as the player's actions left them.
    void RequestRefresh() override {}

private:
    // Made here and not taken from the container, so mock players don't get into the state that
    // FriendsBackend uses.
    const Ref<FriendsCenterState> _state = Make<FriendsCenterState>();
    const Ref<IFriendsCenterApiClient> _apiClient = Make<MockFriendsCenterApiClient>();
};

// Only scenarios fill this configuration, because no server knows its key.
class FriendsMockConfiguration final : public FeatureConfiguration<FriendsCenterStateDataModel> {
public:
    std::string Key() const override { return "friends_center_mock"; }
};

class FriendsOverlayCheat final : public FeatureOverlayCheat<FriendsCenterStateDataModel> {
public:
    // Both names the scenario and is compared with the applied one's name, so the two uses must
    // share this constant.
    static constexpr auto RealServerScenarioName = "Real server";

    // The base is initialised first and gets a copy of the configuration; only then is the
    // parameter moved into the member.
    FriendsOverlayCheat(Ref<FriendsMockConfiguration> configuration, Ref<FriendsService> service,
                        Ref<FriendsBackend> realBackend, Ref<IFeatureOverlay> overlay)
        : FeatureOverlayCheat(configuration, std::move(overlay)),
          _configuration(std::move(configuration)),
          _service(std::move(service)),
          _realBackend(std::move(realBackend)) {}

    std::string Title() const override { return "Friends Center"; }

private:
    std::vector<Builder> CreateScenarios() override;
    void OnOverlayChanged(const Scenario& applied) override;

    Ref<FriendsMockConfiguration> _configuration;
    Ref<FriendsService> _service;
    Ref<FriendsBackend> _realBackend;
};

}  // namespace Kavo::Features::Friends
