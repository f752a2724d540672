/*
 * Declares the step that adds the profile feature to a container.
 */
#pragma once

namespace Kavo::Features::UserProfile {

struct UserProfileInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::UserProfile
