#pragma once

#include "Kavo/Features/UserProfile/IUserProfileService.h"

namespace Kavo::Features::UserProfile {

struct TestUserProfile final : Object, IUserProfileService {
    std::string Nickname() const override { return Name; }
    void ApplyFacebookProfile(const std::string& name, const std::string&) override { Name = name; }
    std::string Name;
};

}  // namespace Kavo::Features::UserProfile
