/*
 * Puts the root widget into the scene, points its canvases at the scene's cameras and binds the
 * overlay and the spotlight as widgets. The canvases get their cameras in OnCreated; Initialize
 * then passes the UI camera on.
 */
#include "Kavo/Core/Presentation/WidgetSystem/WidgetSystemRoot.h"

#include "Engine/Assets/Template.h"
#include "Engine/Scene/Scene.h"

namespace Kavo::Core {

COMPONENT(WidgetTransformView);
COMPONENT(WidgetSystemRootView);

// Finds cameras that are switched off, too.
static Handle<Camera> FindCamera(const std::string& tag) {
    for (const auto& root : Scene::Current().Roots()) {
        for (const auto& camera : root->AllInChildren<Camera>(true)) {
            if (camera->Tag == tag) {
                return camera;
            }
        }
    }
    // No camera has the tag; the canvases that use it then get null.
    return nullptr;
}

void WidgetSystemRootView::OnCreated() {
    Component::OnCreated();
    _uiCamera = FindCamera(_uiCameraTag);
    for (const auto& canvas : Owner().AllInChildren<Canvas>(true)) {
        canvas->Camera = _uiCamera;
    }
    // After the loop, which would otherwise put the UI camera back if this canvas is among the
    // view's children.
    _ftueCanvas->Camera = FindCamera(_spotlightUiCameraTag);
}

void WidgetSystemRoot::Initialize() {
    _view = Instantiate(Resources::Load<Template<WidgetSystemRootView>>("RootWidget"), nullptr);
    // Before the binds, so that services starting in the widgets' scopes can already ask for the
    // camera.
    _camera->SetCamera(_view->UiCamera());
    _binder->ForgetBind(WidgetIds::OverlayRoot, _view->OverlayRootWidgetView(), _view->UiCamera());
    _binder->ForgetBind(WidgetIds::SpotlightRoot, _view->SpotlightWidgetView(), _view->UiCamera());
    _spotlightUiRoot->Root = _view->SpotlightUiRootTransform();
}

void WidgetSystemRoot::Dispose() {
    // Empty if Initialize() never ran.
    if (_view) {
        Destroy(&_view->Owner());
    }
}

void WidgetSystemInstaller::Install(ContainerBuilder& builder) {
    builder.Register<WidgetInstallersRegistry>(Lifetime::Singleton);
    builder.Register<WidgetBinder>(Lifetime::Singleton).As<IWidgetBinder>();
    builder.Register<WidgetSystemRoot>(Lifetime::Singleton).As<IInitializable>();
    builder.Register<WidgetCameraProvider>(Lifetime::Singleton).As<IWidgetCameraProvider>();
}

}  // namespace Kavo::Core
