/*
 * Shows progress as "n/total" with an optional slider, and opens a tooltip at a tap on its button.
 * Both update methods go through Show, which sets text and slider at once; the animated one uses
 * it for the starting values and then runs both to the end together. The button is listened to
 * only while the component is enabled.
 */
#include "Kavo/Core/UI/Progress/ProgressView.h"

#include "Engine/Localization/Localization.h"

#include "Kavo/Core/UI/Progress/ProgressBarView.h"

namespace Kavo::Core {

COMPONENT(ProgressView);

void ProgressView::UpdateProgress(int currentProgress, int totalProgress) {
    Show(currentProgress, totalProgress);
    if (_tooltipText) {
        _tooltipText->Text = Localization::Text("Lobby", "lobby.room-goal-tooltip", totalProgress - currentProgress);
    }
}

Task<> ProgressView::UpdateProgressAnimatedAsync(int from, int to, int total, float duration, CancellationToken token) {
    // From 2 to 5 of 5, the slider is put at 0.4 here and then runs to 1.
    Show(from, total);
    Sequence run;
    run.Append(Tween::Value(from, to, duration, this,
                            [total](auto* self, int progress) { self->_text->SetText("{0}/{1}", progress, total); }));
    if (_slider) {
        run.Join(Tween::Slide(_slider, SliderValueOf(to, total, _minSliderValue), duration));
    }
    run.LinkTo(this);
    return run.Done(std::move(token));
}

void ProgressView::Show(int progress, int total) {
    _text->SetText("{0}/{1}", progress, total);
    if (_slider) {
        _slider->SetValue(SliderValueOf(progress, total, _minSliderValue));
    }
}

void ProgressView::OnEnabled() {
    Component::OnEnabled();
    if (_tooltipButton) {
        _tooltipClicked = _tooltipButton->Clicked.Subscribe(this, &ProgressView::OnTooltipClicked);
    }
}

void ProgressView::OnDisabled() {
    // Lets go of the subscription from OnEnabled, so that enabling again doesn't add a second one.
    _tooltipClicked = {};
    Component::OnDisabled();
}

void ProgressView::OnTooltipClicked() {
    _tooltipView->Show();
}

}  // namespace Kavo::Core
