#pragma once

#include "Engine/UI/Camera.h"
#include "Engine/UI/CameraImage.h"

namespace Kavo::Features::PhotoBooth {

enum class ContainerType : std::uint8_t { BustModel, FullBodyModel };

// A small stage far off the screen. A figure that stands in one of its containers is seen in a frame of the interface:
//
//     auto booth = co_await _booths->GetAsync(token);
//     _character->Owner().SetParent(&booth->BustModelContainer()->Owner(), Keep::Local);
//     booth->Activate(_view->CharacterImage());
class PhotoBooth : public Component {
public:
    const Handle<RectTransform>& FullBodyModelContainer() const { return _fullBodyModelContainer; }
    const Handle<RectTransform>& BustModelContainer() const { return _bustModelContainer; }
    float DefaultCameraFov() const { return _defaultCameraFov; }

    // The image shows the stage until Deactivate().
    void Activate(Handle<CameraImage> image);
    // Stops showing the stage, and resets the camera and the containers.
    void Deactivate();
    void ToggleCamera(bool isEnabled);
    void SetCameraFov(float fieldOfView) { _camera->FieldOfView = fieldOfView; }
    void SetContainerPosition(Vector3 position, ContainerType type);
    void ResetContainersPosition();

    void OnCreated() override;

private:
    Handle<Camera> _camera;
    Handle<RectTransform> _fullBodyModelContainer;
    Handle<RectTransform> _bustModelContainer;
    float _defaultCameraFov = 0;
    Handle<CameraImage> _image;

    BOOST_DESCRIBE_CLASS(PhotoBooth, (Component), (), (), (_camera, _fullBodyModelContainer, _bustModelContainer))
};

}  // namespace Kavo::Features::PhotoBooth
