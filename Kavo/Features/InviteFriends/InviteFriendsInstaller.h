/*
 * Declares the installer that registers the invite feature with a container.
 */
#pragma once

namespace Kavo::Features::InviteFriends {

struct InviteFriendsInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::InviteFriends
