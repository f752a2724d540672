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

    void AcceptInvite(const std::string& userId);
    void DeclineInvite(const std::string& userId);
    void RemoveFriend(const std::string& userId);
    void RemoveRequest(const std::string& userId);
    // Who was suggested is so no longer.
    void AddRequest(FriendsCenterUserDataModel user);

    // The server may not have taken what was done here: the next sync brings what it has.
    void OnRefused() { ForgetStateHash(FeatureEventIds::Default); }

private:
    template <class TChange>
    void Change(TChange change) {
        UpdateRemote(FeatureEventIds::Default, std::move(change));
    }
};

}  // namespace Kavo::Features::Friends
