/*
 * Declares the installer that registers the event's lasting services.
 */
#pragma once

namespace Kavo::Features::Momentum {

struct MomentumInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Momentum
