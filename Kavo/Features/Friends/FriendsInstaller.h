/*
 * Declares the installer that registers the friends feature with a container.
 */
#pragma once

namespace Kavo::Features::Friends {

struct FriendsInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Friends
