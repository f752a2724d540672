/*
 * Declares the one call that registers the saga's services.
 */
#pragma once

namespace Kavo::Features::Saga {

struct SagaInstaller {
    static void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Saga
