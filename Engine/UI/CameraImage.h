#pragma once

#include "Engine/UI/Graphic.h"

namespace Engine {

class Camera;

// Shows the sprites of a stage as a camera sees them, cut to its own rectangle: a figure that lives in the world and is
// seen in a frame of the interface. That camera stays off, or the screen would show the stage as well.
class CameraImage : public Graphic {
public:
    Handle<Engine::Camera> Camera;
    Handle<SceneObject> Stage;

    void Draw(Painter& painter, const Placement& placement) override;

private:
    BOOST_DESCRIBE_CLASS(CameraImage, (Graphic), (Camera, Stage), (), ())
};

}  // namespace Engine
