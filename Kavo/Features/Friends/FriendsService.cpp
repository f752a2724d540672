/*
 * Reads the friends lists from the backend's state, and turns each action into an edit of that
 * state and a call to the server. The edit comes first, so that the lists change without waiting
 * for the answer; SeeToAsync() then notes on the edit how the call ended. SearchAsync() remembers
 * whom it found, because a later friend request needs the player's data for its edit. Actions and
 * searches hold on to the backend that they began with, as OverrideBackend() may replace it while
 * they wait.
 */
#include "Kavo/Features/Friends/FriendsService.h"

#include "Base/Guid.h"

namespace Kavo::Features::Friends {

namespace {

bool Has(const FriendsCenterUsersPageDataModel& page, const std::string& playerId) {
    return std::ranges::find(page.Content, playerId, &FriendsCenterUserDataModel::UserId) != page.Content.end();
}

// Made once for each action and handed to the client with the call, so that no two actions share a
// key.
std::string NewKey() {
    return Guid::New().Text();
}

// Waits for the server's answer. After any failure the next sync decides, because a call that was cut off may have
// reached the server.
template <class T>
Task<> SeeToAsync(Ref<IFriendsBackend> backend, Ref<RemoteEdit> edit, Task<T> call) {
    // Settled() yields the outcome instead of throwing, so the edit is brought up to date before
    // Rethrow() passes a failure on to whoever waits.
    const auto told = co_await Settled(std::move(call));
    edit->IsTold = told.IsCompleted();
    if (!told.IsCompleted()) {
        backend->State()->OnRefused(edit);
    }
    told.Rethrow();
}

// Cancelling the token ends only the wait: the call goes on.
template <class T>
Task<> TellAsync(Ref<IFriendsBackend> backend, Ref<RemoteEdit> edit, Task<T> call, CancellationToken token) {
    return Attached(SeeToAsync(std::move(backend), std::move(edit), std::move(call)), std::move(token));
}

}  // namespace

void FriendsService::Follow() {
    // The new subscription takes the place of the one to the previous backend.
    _stateChanged = _backend->State()->Changed().Subscribe(this, &FriendsService::OnStateChanged);
}

void FriendsService::OverrideBackend(Ref<IFriendsBackend> backend) {
    // These players came from the old backend, and the new one may not know them.
    _foundPlayers.clear();
    _backend = std::move(backend);
    Follow();
    // The events come last, so that a handler that asks for the lists or searches again already
    // gets the new backend.
    _changed.RaiseReporting();
    _foundPlayersForgotten.RaiseReporting();
}

FriendsSectionsData FriendsService::GetSections() const {
    const auto state = _backend->State()->GetRemote();
    // Until there is a state, all the lists are empty.
    return state ? FriendsSectionsData{.Invites = ToFriends(state->Invites),
                                       .Suggestions = ToFriends(state->SuggestedUsers),
                                       .Friends = ToFriends(state->Friends),
                                       .Pending = ToFriends(state->Requests)}
                 : FriendsSectionsData();
}

FriendState FriendsService::GetState(const std::string& playerId) const {
    const auto state = _backend->State()->GetRemote();
    // The first list that has the player decides, so one in both Friends and Invites is a Friend.
    // Suggested players count as None, just like strangers.
    return !state                           ? FriendState::None
           : Has(state->Friends, playerId)  ? FriendState::Friend
           : Has(state->Invites, playerId)  ? FriendState::Invited
           : Has(state->Requests, playerId) ? FriendState::Pending
                                            : FriendState::None;
}

Task<std::vector<FriendData>> FriendsService::SearchAsync(std::string playerId, CancellationToken token) {
    const auto backend = _backend;
    auto found = co_await backend->SearchAsync(std::move(playerId), std::move(token));
    for (const auto& player : found) {
        // If the backend was replaced during the wait, the caller still gets the result, but it
        // isn't remembered for the new backend.
        if (backend == _backend) {
            _foundPlayers[player.Id] = player;
        }
    }
    co_return found;
}

Task<> FriendsService::AcceptInviteAsync(std::string playerId, CancellationToken token) {
    const auto backend = _backend;
    auto edit = backend->State()->AcceptInvite(playerId);
    // The call runs under the service's own token and the wait under the caller's. Leaving the
    // page thus doesn't stop a call that has begun, while Dispose() cancels it.
    return TellAsync(backend, std::move(edit),
                     backend->ApiClient()->AcceptFriendRequestAsync({playerId}, NewKey(), _lifetime.Token()),
                     std::move(token));
}

Task<> FriendsService::RejectInviteAsync(std::string playerId, CancellationToken token) {
    const auto backend = _backend;
    auto edit = backend->State()->DeclineInvite(playerId);
    return TellAsync(backend, std::move(edit),
                     backend->ApiClient()->DeclineFriendRequestAsync({playerId}, NewKey(), _lifetime.Token()),
                     std::move(token));
}

Task<> FriendsService::CancelRequestAsync(std::string playerId, CancellationToken token) {
    const auto backend = _backend;
    auto edit = backend->State()->RemoveRequest(playerId);
    return TellAsync(backend, std::move(edit),
                     backend->ApiClient()->CancelFriendRequestAsync({playerId}, NewKey(), _lifetime.Token()),
                     std::move(token));
}

Task<> FriendsService::RemoveFriendAsync(std::string playerId, CancellationToken token) {
    const auto backend = _backend;
    auto edit = backend->State()->RemoveFriend(playerId);
    return TellAsync(backend, std::move(edit),
                     backend->ApiClient()->DeleteFriendAsync(playerId, NewKey(), _lifetime.Token()), std::move(token));
}

Task<> FriendsService::SendFriendRequestAsync(std::string playerId, CancellationToken token) {
    const auto backend = _backend;
    // A suggested player is asked by accepting the suggestion, which is another call than a plain
    // request. This also holds if a search has found the same player.
    if (auto suggested = SuggestedPlayer(playerId)) {
        auto edit = backend->State()->AddRequest(std::move(*suggested));
        co_await TellAsync(backend, std::move(edit),
                           backend->ApiClient()->AcceptFriendSuggestionAsync({playerId}, NewKey(), _lifetime.Token()),
                           token);
    } else {
        // FoundPlayer() throws before the edit is made, so an unknown id changes no list and makes
        // no call. As this is a coroutine, the error ends up in the task.
        auto edit = backend->State()->AddRequest(FoundPlayer(playerId));
        co_await TellAsync(backend, std::move(edit),
                           backend->ApiClient()->SendFriendRequestAsync({playerId}, NewKey(), _lifetime.Token()),
                           token);
    }
}

std::optional<FriendsCenterUserDataModel> FriendsService::SuggestedPlayer(const std::string& playerId) const {
    if (const auto state = _backend->State()->GetRemote()) {
        const auto& players = state->SuggestedUsers.Content;
        const auto found = std::ranges::find(players, playerId, &FriendsCenterUserDataModel::UserId);
        return found == players.end() ? std::nullopt : std::optional(*found);
    }
    return std::nullopt;
}

FriendsCenterUserDataModel FriendsService::FoundPlayer(const std::string& playerId) const {
    const auto found = _foundPlayers.find(playerId);
    if (found == _foundPlayers.end()) {
        throw InvalidOperationError("Player " + playerId + " was not found by a search or suggested");
    }
    const auto& player = found->second;
    // The pending list shows the player with this data, so a player found at level 7 appears there
    // with room number 7.
    return {.UserId = player.Id,
            .Profile = FriendsCenterUserProfileDataModel{
                .Name = player.Name,
                .AvatarId = player.AvatarId,
                .AvatarType = player.AvatarType.empty() ? "embedded" : player.AvatarType,
                .RoomNumber = player.Level,
                .Country = player.Country,
                .Online = player.IsOnline}};
}

}  // namespace Kavo::Features::Friends
