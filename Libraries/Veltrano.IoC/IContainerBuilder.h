#pragma once

#include "Libraries/Veltrano.IoC/IContainer.h"

namespace Veltrano::IoC {

class IContainerBuilder;

// Registers the services of one part of a library.
class IModule {
public:
    virtual ~IModule() = default;
    virtual void Load(IContainerBuilder& builder) = 0;
};

// Collects the services of a library, each under one type. If a type is registered twice, the last registration counts.
// Singletons are made when they are first used.
//
//     builder.Register<IUserSession>([](IContainer& container) {
//         return Make<UserSession>(container.Resolve<IUserStorage>());
//     });
class IContainerBuilder {
public:
    virtual ~IContainerBuilder() = default;

    template <class T>
    void Register(Ref<T> instance) {
        AddInstance(TypeIdOf<T>, ToService(std::move(instance)));
    }
    // The function gets the IContainer and returns something that converts to a Ref<T>.
    template <class T, std::invocable<IContainer&> TFunction>
    void Register(TFunction make, Lifetime lifetime = Lifetime::Singleton) {
        AddFactory(TypeIdOf<T>, [make](IContainer& container) { return ToService<T>(make(container)); }, lifetime);
    }
    // Wraps the service that is registered as T when the container is built. The function gets the IContainer and the
    // Ref<T> to wrap. The decorator that was added last is the outermost.
    template <class T, std::invocable<IContainer&, Ref<T>> TFunction>
    void RegisterDecorator(TFunction decorate) {
        AddDecorator(TypeIdOf<T>, [decorate](IContainer& container, Ref<void> inner) -> Ref<void> {
            return Ref<T>(decorate(container, std::static_pointer_cast<T>(std::move(inner))));
        });
    }
    void RegisterModule(IModule& module) { module.Load(*this); }
    virtual void RegisterBuildCallback(std::function<void(IContainer&)> callback) = 0;

    // Can be called only once.
    virtual Ref<IContainer> Build() = 0;

protected:
    struct Service {
        Ref<void> Value;
        Ref<Object> Disposable;
    };
    using Factory = std::function<Service(IContainer& container)>;
    using Decorator = std::function<Ref<void>(IContainer& container, Ref<void> inner)>;

    virtual void AddInstance(TypeId type, Service instance) = 0;
    virtual void AddFactory(TypeId type, Factory factory, Lifetime lifetime) = 0;
    virtual void AddDecorator(TypeId type, Decorator decorator) = 0;

private:
    template <class T>
    static Service ToService(Ref<T> value) {
        if constexpr (std::is_polymorphic_v<T>) {
            auto disposable = std::dynamic_pointer_cast<Object>(value);
            return {std::move(value), std::move(disposable)};
        } else {
            return {std::move(value), nullptr};
        }
    }
};

}  // namespace Veltrano::IoC
