#pragma once

#include "Base/AsyncLock.h"
#include "Kavo/Features/UserProfile/IUserProfileService.h"
#include "Kavo/Features/UserProfile/UserProfileApiClient.h"
#include "Kavo/Features/UserProfile/UserProfileState.h"

namespace Kavo::Features::UserProfile {

class UserProfileService final : public Object, public IUserProfileService {
public:
    // The client is only created when it is first needed.
    UserProfileService(Ref<UserProfileState> state, Lazy<IUserProfileApiClient> api)
        : _state(std::move(state)), _api(std::move(api)) {}

    std::string AvatarId() const override;
    std::string Nickname() const override;
    std::string Country() const override;
    std::optional<std::string> FacebookUserId() const override;
    Event<>& OnProfileUpdated() override { return _updated; }

    void UpdateProfile(std::optional<std::string> nickname, std::optional<std::string> avatarId,
                       std::optional<std::string> countryId) override;
    void ApplyFacebookProfile(const std::string& name, const std::string& facebookUserId) override;

    void Created() override;
    void Dispose() override;

private:
    void OnStateChanged() { _updated.RaiseReporting(); }
    void Change(UserProfileUpdateDataModel change);
    Task<> UpdateRemoteProfileAsync(UserProfileUpdateDataModel change, Ref<RemoteEdit> edit, CancellationToken token);
    void Revert(const UserProfileUpdateDataModel& refused, const UserProfileStateDataModel& before);

    const Ref<UserProfileState> _state;
    const Lazy<IUserProfileApiClient> _api;
    CancellationSource _lifetime;
    // Changes are sent one after the other. Each sends the whole profile, and an older one may have to be repeated.
    AsyncLock _telling;
    // How the profile was before each change that waits to be sent.
    std::deque<UserProfileStateDataModel> _before;
    Event<> _updated;
    Subscription _stateChanged;
};

}  // namespace Kavo::Features::UserProfile
