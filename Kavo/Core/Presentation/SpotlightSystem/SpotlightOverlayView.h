#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Canvas.h"
#include "Engine/UI/Graphic.h"

#include "Kavo/Core/Presentation/WidgetSystem/WidgetView.h"

namespace Kavo::Core {

// What darkens the screen around the spotlight.
class SpotlightOverlayView : public WidgetTransformView {
public:
    void Show(float alpha);
    void Hide() { Owner().SetActive(false); }
    Task<> FadeInAsync(float alpha, float seconds, Ease ease, CancellationToken token);
    // Leaves the object switched on.
    Task<> FadeOutAsync(float seconds, Ease ease, CancellationToken token);
    // Whether it catches the taps beside the spotlight.
    void SetRaycasterEnabled(bool isEnabled);

    void RegisterIn(ContainerBuilder& builder) override {
        builder.RegisterInstance(Handle(this)).As<WidgetTransformView>();
    }

private:
    Task<> FadeAsync(float alpha, float seconds, Ease ease, CancellationToken token);

    Handle<Graphic> _backgroundImage;
    Tween _fade;

    BOOST_DESCRIBE_CLASS(SpotlightOverlayView, (WidgetTransformView), (), (), (_backgroundImage))
};

}  // namespace Kavo::Core
