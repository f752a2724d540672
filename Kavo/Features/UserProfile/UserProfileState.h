#pragma once

#include "Kavo/Core/FeatureManager/Api/UserProfileDataModels.h"
#include "Kavo/Core/FeatureManager/RemoteFeatureState.h"

namespace Kavo::Features::UserProfile {

// The server's record of the player's looks. Before the first sync there is none, and changes do nothing.
class UserProfileState final : public RemoteFeatureState<UserProfileStateDataModel> {
public:
    std::string FeatureKey() const override { return "user_profile"; }

    Ref<const UserProfileStateDataModel> Profile() const { return GetRemote(); }
    Ref<RemoteEdit> Change(std::function<void(UserProfileStateDataModel&)> mutate) {
        return UpdateRemote(FeatureEventIds::Default, std::move(mutate));
    }

    // Called when the server may not have taken a change: the next sync brings what it has.
    void OnRefused(const Ref<RemoteEdit>& edit) { ForgetEdit(FeatureEventIds::Default, edit); }
};

}  // namespace Kavo::Features::UserProfile
