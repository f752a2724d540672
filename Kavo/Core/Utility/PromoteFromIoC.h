#pragma once

#include "Libraries/Veltrano.IoC/IContainer.h"

namespace Kavo::Core {

// Offers a service of a library to the game. The library's own container is registered in the scope under `container`
// and goes on owning the service.
template <class T>
Registering<T> PromoteFromIoC(ContainerBuilder& builder, std::string container) {
    return builder.RegisterFactory<T>(
        [container = std::move(container)](Resolver& scope) {
            return scope.Resolve<Veltrano::IoC::IContainer>(container)->template Resolve<T>();
        },
        Lifetime::Transient);
}

}  // namespace Kavo::Core
