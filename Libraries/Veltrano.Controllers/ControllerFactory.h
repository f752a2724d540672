#pragma once

#include "Base/Injection.h"

namespace Veltrano::Controllers {

using namespace Base;

class ControllerBase;

// Describes a controller class to a factory. The class needn't be registered. If it is, the scope gives its own object:
// a controller that is also a service, or a variant that is registered As<T>().
struct ControllerType {
    Ref<ControllerBase> (*Make)(Resolver& scope);
    std::string (*Name)();
};

namespace Detail {

template <class T>
Ref<ControllerBase> MakeController(Resolver& scope) {
    if constexpr (std::is_abstract_v<T>) {
        return scope.Resolve<T>();
    } else {
        auto registered = scope.TryResolve<T>();
        return registered ? registered : scope.Create<T>();
    }
}

}  // namespace Detail

template <class T>
inline constexpr ControllerType ControllerTypeOf{Detail::MakeController<T>, [] { return TypeNameOf<T>(); }};

// Makes controllers from the lifetime scope that it belongs to.
class IControllerFactory {
public:
    virtual ~IControllerFactory() = default;
    // Makes a controller that isn't initialized yet.
    virtual Ref<ControllerBase> Create(const ControllerType& type) = 0;

    template <class T>
    Ref<T> Create() {
        return std::static_pointer_cast<T>(Create(ControllerTypeOf<T>));
    }
};

}  // namespace Veltrano::Controllers
