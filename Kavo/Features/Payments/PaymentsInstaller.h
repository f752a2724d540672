/*
 * Declares the installer that adds the payments services to a container.
 */
#pragma once

namespace Kavo::Features::Payments {

struct PaymentsInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Payments
