/*
 * Collects registrations, decorators and callbacks and turns them into a container in Build, which
 * has to be called last and once.
 */
#pragma once

#include "Libraries/Veltrano.IoC/IContainerBuilder.h"

namespace Weavel {

using namespace Veltrano::IoC;

// Defined in ContainerBuilder.cpp; callers work with IContainer.
class Container;

class ContainerBuilder final : public IContainerBuilder {
public:
    ContainerBuilder();
    void RegisterBuildCallback(std::function<void(IContainer&)> callback) override;
    Ref<IContainer> Build() override;

protected:
    void AddInstance(TypeId type, Service instance) override;
    void AddFactory(TypeId type, Factory factory, Lifetime lifetime) override;
    void AddDecorator(TypeId type, Decorator decorator) override;

private:
    friend Container;

    Ref<Container> _container;
    std::vector<std::pair<TypeId, Decorator>> _decorators;
    std::vector<std::function<void(IContainer&)>> _buildCallbacks;
};

}  // namespace Weavel
