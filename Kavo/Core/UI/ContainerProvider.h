/*
 * Hands out three scene objects through an interface, so that callers needn't know the component
 * that holds them. The getters return the handles as they stand, without a check.
 */
#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// Where things are put in the world.
class IContainerProvider {
public:
    virtual ~IContainerProvider() = default;
    virtual Handle<SceneObject> Bingo() const = 0;
    virtual Handle<SceneObject> Saga() const = 0;
    virtual Handle<SceneObject> A2BAnimation3D() const = 0;
};

class ContainerProvider : public Component, public IContainerProvider {
public:
    Handle<SceneObject> Bingo() const override { return _bingo; }
    Handle<SceneObject> Saga() const override { return _saga; }
    Handle<SceneObject> A2BAnimation3D() const override { return _a2BAnimation3D; }

private:
    Handle<SceneObject> _bingo;
    Handle<SceneObject> _saga;
    Handle<SceneObject> _a2BAnimation3D;

    // Nothing here assigns the handles; describing them lets a template fill them by name.
    BOOST_DESCRIBE_CLASS(ContainerProvider, (Component), (), (), (_bingo, _saga, _a2BAnimation3D))
};

}  // namespace Kavo::Core
