#pragma once

namespace Veltrano::IoC {

using namespace Base;

// The services of a library. The app takes the ones that it needs. A container must not be used on several threads at
// once.
class IContainer {
public:
    virtual ~IContainer() = default;

    template <class T>
    Ref<T> Resolve() {
        return std::static_pointer_cast<T>(Resolve(TypeIdOf<T>));
    }
    // Throws an InvalidOperationError if the type isn't registered.
    virtual Ref<void> Resolve(TypeId type) = 0;

    // Disposes the registered objects and the singletons that it has made, the oldest first, but not what decorators
    // have made.
    virtual void Dispose() = 0;
};

}  // namespace Veltrano::IoC
