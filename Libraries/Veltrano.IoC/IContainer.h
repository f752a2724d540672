#pragma once

namespace Veltrano::IoC {

using namespace Base;

// What a service library has wired for itself; its host takes single services out of it. Not for several threads at
// once.
class IContainer {
public:
    virtual ~IContainer() = default;

    template <class T>
    Ref<T> Resolve() {
        return std::static_pointer_cast<T>(Resolve(TypeIdOf<T>));
    }
    // Throws an InvalidOperationError for what nobody registered.
    virtual Ref<void> Resolve(TypeId type) = 0;

    // Disposes what it was given and the singletons it made, oldest first; not what decorators made.
    virtual void Dispose() = 0;
};

}  // namespace Veltrano::IoC
