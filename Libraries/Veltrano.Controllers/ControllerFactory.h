#pragma once

#include "Base/Injection.h"

namespace Veltrano::Controllers {

using namespace Base;

class ControllerBase;

// A controller class as a factory needs it. Nobody has to register the class. Where somebody has, the scope gives the
// controller: one that others hold as a service as well, or a variant that is registered As<T>().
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

// Makes controllers from the lifetime scope it belongs to. Each scope has its own.
class IControllerFactory {
public:
    virtual ~IControllerFactory() = default;
    // A new controller, not initialized yet.
    virtual Ref<ControllerBase> Create(const ControllerType& type) = 0;

    template <class T>
    Ref<T> Create() {
        return std::static_pointer_cast<T>(Create(ControllerTypeOf<T>));
    }
};

}  // namespace Veltrano::Controllers
