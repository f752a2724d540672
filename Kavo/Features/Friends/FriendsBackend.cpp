/*
 * Searches for players on the server and passes on requests to refresh the friends' record.
 * SearchAsync() turns away what can't be an id, then lets AskAsync() wait its turn and send the
 * request. The profile comes back as loose JSON members, from which ToFriendData() builds what the
 * page shows.
 */
#include "Kavo/Features/Friends/FriendsBackend.h"

#include "Kavo/Core/Network/ApiClientBase.h"

namespace Kavo::Features::Friends {

namespace {

// Wants seven or more ASCII digits: "1234567" passes, "123456" and "12345a7" don't.
bool CanBeId(const std::string& playerId) {
    return playerId.size() >= FriendsBackend::MinPlayerIdLength &&
           std::ranges::all_of(playerId, [](char c) { return c >= '0' && c <= '9'; });
}

FriendData ToFriendData(const UserProfileDataModel& user) {
    // The type of the fallback decides the type that is read, so 0 reads an int. The fallback is
    // used if the member is missing.
    const auto read = [&]<class T>(const char* name, T otherwise) {
        const auto member = user.Profile.find(name);
        return member == user.Profile.end() ? otherwise : Json::FromValue<T>(member->second);
    };
    return {.Id = user.UserId,
            .Name = read("name", std::optional<std::string>()).value_or(""),
            .Level = read("roomNumber", 0),
            .Country = read("country", std::optional<std::string>()).value_or(""),
            .AvatarId = read("avatarId", std::optional<std::string>()).value_or(""),
            .IsOnline = read("online", std::optional<bool>()).value_or(false),
            .AvatarType = read("avatarType", std::optional<std::string>()).value_or("")};
}

}  // namespace

Task<std::vector<FriendData>> FriendsBackend::SearchAsync(std::string playerId, CancellationToken token) {
    std::vector<FriendData> found;
    if (!CanBeId(playerId)) {
        co_return found;
    }
    auto answer = co_await Settled(AskAsync(playerId, token));
    // Has to come before the error is looked at, or a cancelled search would be reported as a
    // failed one.
    token.ThrowIfCancelled();
    if (answer.IsCompleted()) {
        found.push_back(answer.Value());
    } else if (const auto* refusal = As<ApiException>(answer.Error()); !refusal || refusal->StatusCode != 404) {
        ErrorHandler::Report(Errors::Friends::SearchFailedWarning, "Search for player '" + playerId + "' failed",
                             answer.Error());
    }
    co_return found;
}

Task<FriendData> FriendsBackend::AskAsync(std::string playerId, CancellationToken token) {
    const auto pause = Seconds(MinRequestIntervalSeconds);
    // With the last request at 10.0 s and the clock at 10.4 s, this waits 0.6 s.
    if (_lastSearchRequest && _clock->Elapsed() < *_lastSearchRequest + pause) {
        co_await Delay(ToSeconds(*_lastSearchRequest + pause - _clock->Elapsed()), token, Time::Real);
    }
    // Read again after the wait and stored before the request goes out, so a request that fails
    // counts as well.
    _lastSearchRequest = _clock->Elapsed();
    co_return ToFriendData(co_await _apiClient->SearchUserAsync(std::move(playerId), std::move(token)));
}

void FriendsBackend::RequestRefresh() {
    _refreshRequester->RequestRefresh(FriendsCenterState::Id, FeatureEventIds::Default, RefreshMode::Default);
}

}  // namespace Kavo::Features::Friends
