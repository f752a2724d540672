#pragma once

#include "Kavo/Core/FeatureManager/Api/FriendsDataModels.h"
#include "Kavo/Core/FeatureManager/RemoteFeatureState.h"
#include "Kavo/Features/Friends/FriendData.h"

namespace Kavo::Features::Friends {

// Without those of whom the server tells nothing but the id.
std::vector<FriendData> ToFriends(const FriendsCenterUsersPageDataModel& page);

// The server's record of the player's friends. What the player does is shown in it at once; before the first sync there
// is none, and nothing happens.
class FriendsCenterState final : public RemoteFeatureState<FriendsCenterStateDataModel> {
public:
    static constexpr auto Id = "friends_center";
    std::string FeatureKey() const override { return Id; }

    Ref<RemoteEdit> AcceptInvite(const std::string& userId);
    Ref<RemoteEdit> DeclineInvite(const std::string& userId);
    Ref<RemoteEdit> RemoveFriend(const std::string& userId);
    Ref<RemoteEdit> RemoveRequest(const std::string& userId);
    // Who was suggested is so no longer.
    Ref<RemoteEdit> AddRequest(FriendsCenterUserDataModel user);

    // The server may not have taken what was done here: the next sync brings what it has.
    void OnRefused(const Ref<RemoteEdit>& edit) { ForgetEdit(FeatureEventIds::Default, edit); }

private:
    template <class TChange>
    Ref<RemoteEdit> Change(TChange change) {
        return UpdateRemote(FeatureEventIds::Default, std::move(change));
    }
};

}  // namespace Kavo::Features::Friends
