#pragma once

#include "Kavo/Features/UserProfile/IUserProfileService.h"

namespace Kavo::Features::UserProfile {

struct TestUserProfile final : Object, IUserProfileService {
    std::string Nickname() const override { return Name; }
    std::string AvatarId() const override { return "Avatar1"; }
    std::optional<std::string> FacebookUserId() const override { return FacebookId; }
    void ApplyFacebookProfile(const std::string& name, const std::string&) override { Name = name; }
    std::string Name;
    std::optional<std::string> FacebookId;
};

}  // namespace Kavo::Features::UserProfile
