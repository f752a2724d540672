/*
 * Declares the installer that registers error handling in a container.
 */
#pragma once

namespace Kavo::Features::ErrorHandling {

struct ErrorHandlingInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::ErrorHandling
