#pragma once

#include "Engine/UI/Camera.h"
#include "Engine/UI/Canvas.h"

#include "Kavo/Core/Presentation/WidgetSystem/WidgetBinder.h"

namespace Kavo::Core {

// The camera that shows the widgets' canvases; null before the widget root is there.
class IWidgetCameraProvider {
public:
    virtual ~IWidgetCameraProvider() = default;
    virtual Handle<Camera> WidgetCamera() const = 0;
};

class WidgetCameraProvider final : public Object, public IWidgetCameraProvider {
public:
    Handle<Camera> WidgetCamera() const override { return _camera; }
    void SetCamera(Handle<Camera> camera) { _camera = std::move(camera); }

private:
    Handle<Camera> _camera;
};

// Where the spotlight puts what it lifts out of the UI; null before the widget root is there.
struct SpotlightUiRoot {
    Handle<SceneObject> Root;
};

// The top of Resources/RootWidget. Finds the cameras of its canvases in the scene, by their tags.
class WidgetSystemRootView : public Component {
public:
    const Handle<WidgetTransformView>& OverlayRootWidgetView() const { return _overlayRootWidgetView; }
    const Handle<WidgetTransformView>& SpotlightWidgetView() const { return _spotlightWidgetView; }
    const Handle<SceneObject>& SpotlightUiRootTransform() const {
        return _spotlightUiRootWidgetView->WidgetTransform();
    }
    const Handle<Camera>& UiCamera() const { return _uiCamera; }

    void OnCreated() override;

private:
    Handle<WidgetTransformView> _overlayRootWidgetView;
    Handle<WidgetTransformView> _spotlightWidgetView;
    Handle<WidgetTransformView> _spotlightUiRootWidgetView;
    Handle<Canvas> _ftueCanvas;  // of the spotlight's UI; the others are seen by the UI camera
    std::string _uiCameraTag = "UiCamera";
    std::string _spotlightUiCameraTag = "SpotlightUiCamera";
    Handle<Camera> _uiCamera;

    BOOST_DESCRIBE_CLASS(WidgetSystemRootView, (Component), (), (),
                         (_overlayRootWidgetView, _spotlightWidgetView, _spotlightUiRootWidgetView, _ftueCanvas,
                          _uiCameraTag, _spotlightUiCameraTag))
};

// Makes the widgets that every app scope has: the overlay and the spotlight.
class WidgetSystemRoot final : public Object, public IInitializable {
public:
    WidgetSystemRoot(Ref<IWidgetBinder> binder, Ref<WidgetCameraProvider> camera, Ref<SpotlightUiRoot> spotlightUiRoot)
        : _binder(std::move(binder)), _camera(std::move(camera)), _spotlightUiRoot(std::move(spotlightUiRoot)) {}

    void Initialize() override;
    void Dispose() override;

private:
    Ref<IWidgetBinder> _binder;
    Ref<WidgetCameraProvider> _camera;
    Ref<SpotlightUiRoot> _spotlightUiRoot;
    Handle<WidgetSystemRootView> _view;
};

struct WidgetSystemInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
