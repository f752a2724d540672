/*
 * Hands out the scene's cameras, and two helpers that go with them, through an interface, so that
 * callers ask for a role and need not know the component or its fields. The component keeps one
 * handle for each role, and its getters return them as they are, without creating, switching on or
 * checking anything.
 */
#pragma once

#include "Engine/UI/Camera.h"

#include "Kavo/Core/UI/PrewarmObjects.h"
#include "Kavo/Core/UI/ShadowCameraView.h"

namespace Kavo::Core {

// The scene's cameras by role.
class ICameraProvider {
public:
    virtual ~ICameraProvider() = default;
    virtual Handle<Camera> Main() const = 0;
    // Sees the canvases.
    virtual Handle<Camera> UI() const = 0;
    // The cameras for flights, the room and the spotlight are off unless somebody switches them on.
    virtual Handle<Camera> A2B3D() const = 0;         // flying 3D items
    virtual Handle<Camera> Orthographic() const = 0;  // the bingo room
    virtual Handle<Camera> SpotlightUI() const = 0;
    virtual Handle<Camera> SpotlightWorldSpace() const = 0;
    // The return type needs its Core:: because this method has the same name as the class and
    // hides it in this scope.
    virtual Handle<Core::ShadowCameraView> ShadowCameraView() const = 0;
    virtual Handle<PrewarmObjects> Prewarmer() const = 0;
};

// Nothing in this class assigns the handles, so they have to be filled from outside before a
// getter is of use.
class CameraProvider : public Component, public ICameraProvider {
public:
    Handle<Camera> Main() const override { return _main; }
    Handle<Camera> UI() const override { return _ui; }
    Handle<Camera> A2B3D() const override { return _a2B3D; }
    Handle<Camera> Orthographic() const override { return _orthographic; }
    Handle<Camera> SpotlightUI() const override { return _spotlightUI; }
    Handle<Camera> SpotlightWorldSpace() const override { return _spotlightWorldSpace; }
    Handle<Core::ShadowCameraView> ShadowCameraView() const override { return _shadowCameraView; }
    Handle<PrewarmObjects> Prewarmer() const override { return _prewarmer; }

private:
    Handle<Camera> _main;
    Handle<Camera> _ui;
    Handle<Camera> _a2B3D;
    Handle<Camera> _orthographic;
    Handle<Camera> _spotlightUI;
    Handle<Camera> _spotlightWorldSpace;
    Handle<Core::ShadowCameraView> _shadowCameraView;
    Handle<PrewarmObjects> _prewarmer;

    // Lists the handles by name; a new one has to be added here too, or it stays out of the
    // class's description.
    BOOST_DESCRIBE_CLASS(CameraProvider, (Component), (), (),
                         (_main, _ui, _a2B3D, _orthographic, _spotlightUI, _spotlightWorldSpace, _shadowCameraView,
                          _prewarmer))
};

}  // namespace Kavo::Core
