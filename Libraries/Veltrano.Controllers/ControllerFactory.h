#pragma once

#include "Base/Injection.h"

namespace Veltrano::Controllers {

using namespace Base;

class ControllerBase;

// A controller class as a factory needs it.
struct ControllerType {
    // From this scope; nobody has to register the class.
    Ref<ControllerBase> (*Make)(Resolver& scope);
    std::string (*Name)();
};

template <class T>
inline constexpr ControllerType ControllerTypeOf{
    [](Resolver& scope) -> Ref<ControllerBase> { return scope.Create<T>(); }, [] { return TypeNameOf<T>(); }};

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
