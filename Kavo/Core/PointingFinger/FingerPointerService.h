#pragma once

#include "Kavo/Core/PointingFinger/FingerPointerView.h"
#include "Kavo/Core/PointingFinger/IPointingFinger.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/UIPlaceholder.h"

namespace Kavo::Core {

// Puts the finger where the target is on the screen. Without a view nothing happens.
class FingerPointerService final : public Object, public IPointingFinger {
public:
    explicit FingerPointerService(Ref<ICameraProvider> cameras) : _cameras(std::move(cameras)) {}

    void SetView(Handle<FingerPointerView> view) { _view = std::move(view); }

    void Show(const Handle<Component>& target) override;
    Task<> ShowAsync(Handle<Component> target, CancellationToken token) override;
    void Hide() override;
    Task<> HideAsync(CancellationToken token) override;

private:
    void PlaceAt(const SceneObject& target);

    Ref<ICameraProvider> _cameras;
    Handle<FingerPointerView> _view;
};

// Makes the finger's view, and destroys it when this controller stops. Runs as long as the features.
class FingerPointerFeatureRootController final : public ControllerWithResultBase<> {
public:
    FingerPointerFeatureRootController(Ref<FingerPointerService> service, Ref<UIPlaceholder> placeholder)
        : _service(std::move(service)), _placeholder(std::move(placeholder)) {}

private:
    void OnStart() override;
    void OnStop() override;

    Ref<FingerPointerService> _service;
    Ref<UIPlaceholder> _placeholder;
    Handle<FingerPointerView> _view;
};

struct PointingFingerInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
