#pragma once

#include "Engine/UI/Camera.h"
#include "Engine/UI/Canvas.h"

namespace Kavo::Core {

// The scene's canvases by role, for what is shown outside of a view of its own.
class ICanvasProvider {
public:
    virtual ~ICanvasProvider() = default;
    virtual Handle<Canvas> Main() const = 0;
    virtual Handle<Canvas> A2BAnimations() const = 0;
};

class CanvasProvider : public Component, public ICanvasProvider {
public:
    Handle<Canvas> Main() const override { return _main; }
    Handle<Canvas> A2BAnimations() const override { return _a2BAnimations; }

    // Makes the UI camera see the main canvas and that of the flights.
    void OnCreated() override;

private:
    Handle<Canvas> _main;
    Handle<Canvas> _a2BAnimations;
    Handle<Camera> _camera;

    BOOST_DESCRIBE_CLASS(CanvasProvider, (Component), (), (), (_main, _a2BAnimations, _camera))
};

}  // namespace Kavo::Core
