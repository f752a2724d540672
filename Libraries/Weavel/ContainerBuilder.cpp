/*
 * Makes objects by type and disposes of those it owns. The builder writes registrations straight
 * into a Container that it creates at the start, and a later one for the same type replaces the
 * earlier. Build wraps them in their decorators, runs the callbacks and hands out that same
 * container. Resolving calls a registration's Make with the container, so a factory can resolve
 * what it needs in turn.
 */
#include "Libraries/Weavel/ContainerBuilder.h"

namespace Weavel {

class Container final : public Object, public IContainer {
public:
    using IContainer::Resolve;
    Ref<void> Resolve(TypeId type) override { return Find(type)->Resolve(*this); }

    void Dispose() override {
        std::vector<std::exception_ptr> errors;
        // The list is emptied first, so a second Dispose finds nothing to do. An error doesn't
        // stop the loop: the other objects are still disposed before the errors are thrown
        // together.
        for (const auto& owned : std::exchange(_owned, {})) {
            try {
                owned->Dispose();
            } catch (...) {
                errors.push_back(std::current_exception());
            }
        }
        ThrowAll(std::move(errors));
    }

private:
    friend ContainerBuilder;

    // How objects of a type are made. An object is made once, unless the type is transient.
    struct Registration {
        std::function<Ref<void>(Container& container)> Make;
        Lifetime Life = Lifetime::Singleton;
        Ref<void> Instance;

        Ref<void> Resolve(Container& container) {
            if (Life == Lifetime::Transient) {
                return Make(container);
            }
            // A null result of Make isn't remembered, so Make runs again at the next call.
            if (!Instance) {
                Instance = Make(container);
            }
            return Instance;
        }
    };

    const Ref<Registration>& Find(TypeId type) const {
        auto found = _registrations.find(type);
        if (found == _registrations.end()) {
            throw InvalidOperationError("Cannot resolve instance of type: " + type->Name());
        }
        return found->second;
    }

    void Own(Ref<Object> disposable) {
        if (disposable && std::ranges::find(_owned, disposable) == _owned.end()) {
            _owned.push_back(std::move(disposable));
        }
    }

    std::unordered_map<TypeId, Ref<Registration>> _registrations;
    std::vector<Ref<Object>> _owned;
};

ContainerBuilder::ContainerBuilder() : _container(Make<Container>()) {}

void ContainerBuilder::AddInstance(TypeId type, Service instance) {
    _container->Own(std::move(instance.Disposable));
    // There is no Make here, so the value mustn't be null: Resolve would call the empty function.
    // An instance that is replaced later stays owned and is still disposed.
    _container->_registrations[type] =
        std::make_shared<Container::Registration>(nullptr, Lifetime::Singleton, std::move(instance.Value));
}

void ContainerBuilder::AddFactory(TypeId type, Factory factory, Lifetime lifetime) {
    auto make = [factory = std::move(factory), lifetime](Container& container) {
        auto service = factory(container);
        // Transients aren't owned, as the list would keep each of them alive until Dispose.
        // Whoever resolves one has to dispose of it.
        if (lifetime != Lifetime::Transient) {
            container.Own(std::move(service.Disposable));
        }
        return std::move(service.Value);
    };
    _container->_registrations[type] = std::make_shared<Container::Registration>(std::move(make), lifetime);
}

void ContainerBuilder::AddDecorator(TypeId type, Decorator decorator) {
    _decorators.emplace_back(type, std::move(decorator));
}

void ContainerBuilder::RegisterBuildCallback(std::function<void(IContainer&)> callback) {
    _buildCallbacks.push_back(std::move(callback));
}

Ref<IContainer> ContainerBuilder::Build() {
    // Each pass wraps what the passes before it left, so decorators "near" and "far" give
    // far(near(inner)). The loop moves the decorators out, so Build is meant for a single call.
    for (auto& [type, decorator] : _decorators) {
        auto inner = _container->Find(type);
        auto make = [inner, decorator = std::move(decorator)](Container& container) {
            return decorator(container, inner->Resolve(container));
        };
        // The wrapper takes over the lifetime of what it wraps. What a decorator returns isn't
        // passed to Own, so the container doesn't dispose of it.
        _container->_registrations[type] = std::make_shared<Container::Registration>(std::move(make), inner->Life);
    }
    for (const auto& callback : _buildCallbacks) {
        callback(*_container);
    }
    return _container;
}

}  // namespace Weavel
