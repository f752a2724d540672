#pragma once

#include "Kavo/Core/FeatureManager/Api/FriendsDataModels.h"
#include "Kavo/Core/FeatureManager/RemoteFeatureState.h"
#include "Kavo/Features/Friends/FriendData.h"

namespace Kavo::Features::Friends {

// Leaves out players of whom the server sends nothing but the id.
std::vector<FriendData> ToFriends(const FriendsCenterUsersPageDataModel& page);

// The server's record of the player's friends. What the player does shows in it at once. Before the first sync there is
// no record, and nothing can be changed.
class FriendsCenterState final : public RemoteFeatureState<FriendsCenterStateDataModel> {
public:
    static constexpr auto Id = "friends_center";
    std::string FeatureKey() const override { return Id; }

    Ref<RemoteEdit> AcceptInvite(const std::string& userId);
    Ref<RemoteEdit> DeclineInvite(const std::string& userId);
    Ref<RemoteEdit> RemoveFriend(const std::string& userId);
    Ref<RemoteEdit> RemoveRequest(const std::string& userId);
    // Also takes the other player out of the suggestions.
    Ref<RemoteEdit> AddRequest(FriendsCenterUserDataModel user);

    // Called when the server may not have taken a change: the next sync brings what it has.
    void OnRefused(const Ref<RemoteEdit>& edit) { ForgetEdit(FeatureEventIds::Default, edit); }

private:
    template <class TChange>
    Ref<RemoteEdit> Change(TChange change) {
        return UpdateRemote(FeatureEventIds::Default, std::move(change));
    }
};

}  // namespace Kavo::Features::Friends
