/*
 * Applies what the player does to the record of friends and turns the record's pages into the
 * page's own data. Each action hands Change() a function that edits the whole state, and returns
 * the edit so that the caller can take it back through OnRefused(). The functions move players
 * with Take() and PutOnTop(), which keep each list and its count in step. They own copies of their
 * arguments, so they don't depend on the caller's strings.
 */
#include "Kavo/Features/Friends/FriendsCenterState.h"

namespace Kavo::Features::Friends {

namespace {

using User = FriendsCenterUserDataModel;
using Page = FriendsCenterUsersPageDataModel;

// Takes the player out of the list; only the first entry, should there be two.
std::optional<User> Take(Page& page, const std::string& userId) {
    const auto found = std::ranges::find(page.Content, userId, &User::UserId);
    if (found == page.Content.end()) {
        return std::nullopt;
    }
    // Must come before the erase, which makes the iterator invalid.
    auto user = std::move(*found);
    page.Content.erase(found);
    // Lowered by one and not set to the size of Content, because a page may hold just a part of a
    // longer list.
    page.TotalCount--;
    return user;
}

void PutOnTop(Page& page, User user) {
    page.Content.insert(page.Content.begin(), std::move(user));
    page.TotalCount++;
}

}  // namespace

std::vector<FriendData> ToFriends(const FriendsCenterUsersPageDataModel& page) {
    std::vector<FriendData> friends;
    // Names the members by position, so it relies on the id being declared before the profile.
    for (const auto& [id, profile] : page.Content) {
        if (profile) {
            friends.push_back({.Id = id,
                               .Name = profile->Name,
                               .Level = profile->RoomNumber,
                               .Country = profile->Country.value_or(""),
                               .AvatarId = profile->AvatarId,
                               .IsOnline = profile->Online,
                               .AvatarType = profile->AvatarType});
        }
    }
    return friends;
}

Ref<RemoteEdit> FriendsCenterState::AcceptInvite(const std::string& userId) {
    return Change([userId](FriendsCenterStateDataModel& state) {
        // If the invite is no longer there, nothing changes and no friend is added.
        if (auto user = Take(state.Invites, userId)) {
            PutOnTop(state.Friends, std::move(*user));
        }
    });
}

Ref<RemoteEdit> FriendsCenterState::DeclineInvite(const std::string& userId) {
    return Change([userId](FriendsCenterStateDataModel& state) { Take(state.Invites, userId); });
}

Ref<RemoteEdit> FriendsCenterState::RemoveFriend(const std::string& userId) {
    return Change([userId](FriendsCenterStateDataModel& state) { Take(state.Friends, userId); });
}

Ref<RemoteEdit> FriendsCenterState::RemoveRequest(const std::string& userId) {
    return Change([userId](FriendsCenterStateDataModel& state) { Take(state.Requests, userId); });
}

Ref<RemoteEdit> FriendsCenterState::AddRequest(User user) {
    return Change([user = std::move(user)](FriendsCenterStateDataModel& state) {
        // Done even if a request exists already. The entry taken out is dropped; the user given by
        // the caller goes into the requests.
        Take(state.SuggestedUsers, user.UserId);
        // Keeps a second request to the same player from listing him twice and raising the count.
        if (std::ranges::find(state.Requests.Content, user.UserId, &User::UserId) == state.Requests.Content.end()) {
            // Passes a copy, as the function's own user is const and stays whole should the change
            // be applied again.
            PutOnTop(state.Requests, user);
        }
    });
}

}  // namespace Kavo::Features::Friends
