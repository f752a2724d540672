/*
 * Plays the queued overlay items on the overlay's root widget. OverlaySystem only collects
 * requests; the widget's controller takes them from the queue one by one and starts ShowAsync for
 * each. That makes the item, places it, waits for its animation and destroys its object.
 */
#include "Kavo/Core/Presentation/OverlaySystem/OverlaySystem.h"

#include "Kavo/Core/Presentation/WidgetSystem/WidgetSystemRoot.h"

namespace Kavo::Core {

static const ClassLogger Log("OverlaySystemWidgetController");

namespace {

class OverlaySystemWidgetController final : public Object, public IStartable {
public:
    OverlaySystemWidgetController(Ref<OverlaySystem> overlay, Ref<WidgetTransformView> view,
                                  Ref<IWidgetCameraProvider> camera)
        : _overlay(std::move(overlay)), _view(std::move(view)), _camera(std::move(camera)) {}

    Task<> StartAsync(CancellationToken token) override {
        while (true) {
            auto request = co_await _overlay->Requests.Pop(token);
            // Not awaited, so a long animation doesn't hold up the next request.
            Forget(ShowAsync(std::move(request), token), Log, token);
        }
    }

private:
    Task<> ShowAsync(OverlayItemRequest request, CancellationToken token) {
        const auto& parent = _view->WidgetTransform();
        auto item = request.Factory(*parent);
        // The cast throws std::bad_cast for an item that is not a Component, so each item must be
        // one.
        Handle<SceneObject> object(&dynamic_cast<Component&>(*item).Owner());
        // Destroys the object however the coroutine ends, also when the animation is cancelled or
        // throws.
        Subscription end([object] { Destroy(object); });
        auto place = ScreenToLocal(parent->OwnTransform(), request.ScreenPosition, _camera->WidgetCamera());
        // Without a local point for the screen position, the item goes to the parent's origin.
        object->OwnTransform().SetLocalPosition(Vector3(place.value_or(Vector2()), 0));
        co_await item->AnimateAsync(token);
    }

    Ref<OverlaySystem> _overlay;
    Ref<WidgetTransformView> _view;
    Ref<IWidgetCameraProvider> _camera;
};

class OverlayRootWidgetInstaller final : public WidgetInstaller {
public:
    std::string GetWidgetId() const override { return WidgetIds::OverlayRoot; }

private:
    void Build(ContainerBuilder& builder) const override {
        builder.Register<OverlaySystemWidgetController>(Lifetime::Singleton).As<IStartable>();
    }
};

}  // namespace

void OverlaySystemInstaller::Install(ContainerBuilder& builder) {
    builder.Register<OverlaySystem>(Lifetime::Singleton).As<IOverlaySystem>();
    RegisterWidget<OverlayRootWidgetInstaller>(builder);
}

}  // namespace Kavo::Core
