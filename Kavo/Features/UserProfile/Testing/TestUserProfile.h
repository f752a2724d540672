/*
 * Doubles of the profile service and the Facebook picture loader that keep everything in memory
 * and answer at once. A test sets their public members beforehand and reads them afterwards. The
 * profile applies no rules to names, and the loader fails each call as long as Error is set.
 */
#pragma once

#include "Kavo/Features/UserProfile/IFacebookProfilePictureLoader.h"
#include "Kavo/Features/UserProfile/IUserProfileService.h"

namespace Kavo::Features::UserProfile {

struct TestUserProfile final : Object, IUserProfileService {
    std::string AvatarId() const override { return "Avatar1"; }
    std::string Nickname() const override { return Name; }
    std::string Country() const override { return "tambo"; }
    std::optional<std::string> FacebookUserId() const override { return FacebookId; }
    // Neither of the two updates below raises this. A test that needs the event has to raise it.
    Event<>& OnProfileUpdated() override { return _updated; }
    void UpdateProfile(std::optional<std::string> nickname, std::optional<std::string>,
                       std::optional<std::string>) override {
        Name = nickname.value_or(Name);
    }
    void ApplyFacebookProfile(const std::string& name, const std::string& facebookUserId) override {
        Name = name;
        FacebookId = facebookUserId;
    }
    std::string Name;
    std::optional<std::string> FacebookId;

private:
    Event<> _updated;
};

// Knows the Facebook pictures that the test has put in.
struct TestFacebookPictures final : Object, IFacebookProfilePictureLoader {
    Task<Ref<const Picture>> LoadAsync(std::string userId, FacebookAvatarMask, CancellationToken) override {
        // For a user who wasn't put in, the map adds an empty entry, so the answer is an empty Ref
        // and not an error.
        return Error ? FailedTask<Ref<const Picture>>(Error) : ReadyTask(Pictures[userId]);
    }
    Task<> UpdateAsync(std::string userId, CancellationToken) override {
        // Noted before Error is looked at, so failed updates are listed, too.
        Updated.push_back(std::move(userId));
        return Error ? FailedTask(Error) : ReadyTask();
    }
    std::map<std::string, Ref<const Picture>> Pictures;
    std::vector<std::string> Updated;
    std::exception_ptr Error;
};

}  // namespace Kavo::Features::UserProfile
