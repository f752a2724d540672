#pragma once

namespace Kavo::Core {

// Makes controllers from the scope that it was resolved from. Registered as Scoped, so that each scope has its own.
class ControllerFactory final : public Object, public IControllerFactory {
public:
    explicit ControllerFactory(Ref<Resolver> scope) : _scope(std::move(scope)) {}

    using IControllerFactory::Create;
    Ref<ControllerBase> Create(const ControllerType& type) override;

private:
    Ref<Resolver> _scope;
};

}  // namespace Kavo::Core
