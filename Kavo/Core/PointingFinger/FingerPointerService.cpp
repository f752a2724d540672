/*
 * Connects callers of IPointingFinger with a view that lives only while the root controller runs.
 * The controller instantiates the view and hands it to the service, which places it over the
 * target before showing it. Before that, and after the view is destroyed, the calls do nothing and
 * the tasks are finished at once.
 */
#include "Kavo/Core/PointingFinger/FingerPointerService.h"

#include "Engine/Assets/Template.h"
#include "Engine/Console.h"
#include "Engine/UI/Canvas.h"

namespace Kavo::Core {

void FingerPointerService::Show(const Handle<Component>& target) {
    if (_view) {
        PlaceAt(target->Owner());
        _view->Show();
    }
}

Task<> FingerPointerService::ShowAsync(Handle<Component> target, CancellationToken token) {
    if (!_view) {
        return ReadyTask();
    }
    PlaceAt(target->Owner());
    return _view->ShowAsync(std::move(token));
}

void FingerPointerService::Hide() {
    if (_view) {
        _view->Hide();
    }
}

Task<> FingerPointerService::HideAsync(CancellationToken token) {
    return _view ? _view->HideAsync(std::move(token)) : ReadyTask();
}

// Goes from the target's world position to a screen point, and from there to the local units of
// the view's parent. The two steps can need different cameras, since target and finger may be on
// different canvases; an object without a canvas is seen by the orthographic camera. If the point
// can't be converted, the finger keeps its former place.
void FingerPointerService::PlaceAt(const SceneObject& target) {
    auto cameraOf = [&](const SceneObject& object) {
        auto canvas = CanvasOf(object);
        return canvas ? canvas->ConversionCamera() : _cameras->Orthographic();
    };
    const auto& parent = *_view->Owner().Parent();
    auto point = WorldToScreen(target.OwnTransform().Position(), cameraOf(target));
    if (auto local = ScreenToLocal(parent.OwnTransform(), point, cameraOf(parent))) {
        _view->PlaceAt(*local, parent.OwnTransform().Rect());
    }
}

void FingerPointerFeatureRootController::OnStart() {
    ControllerWithResultBase::OnStart();
    try {
        _view = Instantiate(Resources::Load<Template<FingerPointerView>>("FingerPointer"),
                            _placeholder->FingerContainer.Get());
        _service->SetView(_view);
    } catch (const AssetError& error) {
        Console::Error(std::string("[FingerPointer] Prefab not found at Resources/FingerPointer. ") + error.what());
    }
}

void FingerPointerFeatureRootController::OnStop() {
    if (_view) {
        Destroy(&_view->Owner());
    }
    ControllerWithResultBase::OnStop();
}

void PointingFingerInstaller::Install(ContainerBuilder& builder) {
    // A singleton, so that callers reach the same service that the controller gave the view.
    builder.Register<FingerPointerService>(Lifetime::Singleton).As<IPointingFinger>();
}

}  // namespace Kavo::Core
