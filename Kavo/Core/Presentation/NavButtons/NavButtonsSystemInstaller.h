/*
 * Adds the shared services of the nav buttons to a container.
 */
#pragma once

namespace Kavo::Core {

struct NavButtonsSystemInstaller {
    void Install(ContainerBuilder& builder) const;
};

}  // namespace Kavo::Core
