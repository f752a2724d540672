/*
 * Registers one handler under both its class and its interface, so that whoever asks for either
 * gets the same instance.
 */
#pragma once

#include "Kavo/Features/HardDeprecation/HardDeprecationHandler.h"

namespace Kavo::Features::HardDeprecation {

struct HardDeprecationInstaller {
    void Install(ContainerBuilder& builder) {
        builder.Register<HardDeprecationHandler>(Lifetime::Singleton)
            .As<HardDeprecationHandler, IHardDeprecationHandler>();
    }
};

}  // namespace Kavo::Features::HardDeprecation
