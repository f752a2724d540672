/*
 * Connects the booth's camera to an image of the interface and takes it away again. Activate()
 * keeps the image, so that ToggleCamera() can switch its picture off and on until Deactivate()
 * lets go of it; without an image, ToggleCamera() does nothing.
 */
#include "Kavo/Features/PhotoBooth/PhotoBooth.h"

namespace Kavo::Features::PhotoBooth {

COMPONENT(PhotoBooth);

void PhotoBooth::OnCreated() {
    Component::OnCreated();
    // The camera draws only into the CameraImage, not on the screen.
    _camera->SetEnabled(false);
    // Deactivate() returns to this value, so the next user of the booth doesn't inherit a changed
    // field of view.
    _defaultCameraFov = _camera->FieldOfView;
}

void PhotoBooth::Activate(Handle<CameraImage> image) {
    ResetContainersPosition();
    _image = std::move(image);
    _image->Stage = &Owner();
    ToggleCamera(true);
}

void PhotoBooth::Deactivate() {
    if (_image) {
        _image->Camera = nullptr;
        _image->Stage = nullptr;
        _image = nullptr;
    }
    _camera->FieldOfView = _defaultCameraFov;
    ResetContainersPosition();
}

void PhotoBooth::ToggleCamera(bool isEnabled) {
    if (_image) {
        _image->Camera = isEnabled ? _camera : nullptr;
    }
}

void PhotoBooth::SetContainerPosition(Vector3 position, ContainerType type) {
    (type == ContainerType::FullBodyModel ? _fullBodyModelContainer : _bustModelContainer)->SetLocalPosition(position);
}

void PhotoBooth::ResetContainersPosition() {
    _fullBodyModelContainer->SetLocalPosition({});
    _bustModelContainer->SetLocalPosition({});
}

}  // namespace Kavo::Features::PhotoBooth
