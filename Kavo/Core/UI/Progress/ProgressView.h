/*
 * Declares a counter whose slider, tooltip button and tooltip text may be left unset, since they
 * are checked before use. `_text` is used unchecked and must be set.
 */
#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Label.h"
#include "Engine/UI/Slider.h"

#include "Kavo/Core/UI/Tooltips/TooltipView.h"

namespace Kavo::Core {

// A counter with a bar, and a bubble that tells how many steps are left.
class ProgressView : public Component {
public:
    void UpdateProgress(int currentProgress, int totalProgress);
    Task<> UpdateProgressAnimatedAsync(int from, int to, int total, float duration, CancellationToken token = {});

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Show(int progress, int total);
    void OnTooltipClicked();

    Handle<Label> _text;
    Handle<Slider> _slider;
    Handle<Button> _tooltipButton;
    // Must be set wherever `_tooltipButton` is, because the click handler uses it without a check.
    Handle<TooltipView> _tooltipView;
    Handle<Label> _tooltipText;
    // The least that the slider shows: 0 of 5 still gives 0.1.
    float _minSliderValue = 0.1f;
    Subscription _tooltipClicked;

    BOOST_DESCRIBE_CLASS(ProgressView, (Component), (), (),
                         (_text, _slider, _tooltipButton, _tooltipView, _tooltipText, _minSliderValue))
};

}  // namespace Kavo::Core
