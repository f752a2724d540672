/*
 * A nav button is driven by the providers of its feature: one each for progress, timer, icon and
 * click. Initialize() subscribes to each source that can change and then reads it once, so the
 * button starts with current values. Dispose() cancels the icon's loading and stops the ticks.
 */
#include "Kavo/Features/NavButtons/NavButtonController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/Utility/TimeText.h"

namespace Kavo::Features::NavButtons {

static const ClassLogger Log("NavButtonController");

void NavButtonController::Initialize() {
    AddDisposable(_targets->RegisterSkuTargetView(_flyingTarget, View()));
    View()->SetProgressType(_progress->ProgressType());
    AddDisposable(_progress->ProgressChanged().Subscribe(this, &NavButtonController::OnProgressChanged));
    OnProgressChanged();
    AddDisposable(_timer->Changed().Subscribe(this, &NavButtonController::RefreshTimer));
    RefreshTimer();
    AddDisposable(View()->Clicked().Subscribe(this, &NavButtonController::OnClicked));
    Forget(SetContentIconAsync(_lifetime.Token()), Log, _lifetime.Token());
}

void NavButtonController::Dispose() {
    _lifetime.Cancel();
    // Kept apart from the other disposables because RefreshTimer() replaces it again and again.
    _timerTicked.Reset();
    ViewController::Dispose();
}

Task<> NavButtonController::SetContentIconAsync(CancellationToken token) {
    const auto definition = co_await _assets->GetLobbyWidgetDefinitionAsync(token);
    // The load may finish after Dispose(), when the view must no longer be touched.
    if (definition && !token.IsCancelled()) {
        View()->SetIcon(definition->Icon);
    }
}

// The feature may have replaced its timer by a new one with the same id.
void NavButtonController::RefreshTimer() {
    const auto id = _timer->TimerId();
    View()->SetTimerVisible(!id.empty());
    const auto timer = id.empty() ? nullptr : _timers->GetActiveTimer(id);
    _boundTimer = timer;
    // The old timer is let go first, also when no new one follows, so that two timers can't write
    // the text in turn.
    _timerTicked.Reset();
    if (timer) {
        OnTimerValueUpdated(timer->RemainingTimeInSeconds());
        _timerTicked = timer->TimerTicked.Subscribe(this, &NavButtonController::OnTimerValueUpdated);
    }
}

void NavButtonController::OnTimerValueUpdated(std::int64_t seconds) {
    View()->SetTimerText(FormatTimeSpan(seconds));
}

void NavButtonController::OnClicked() {
    // Indexed by the value of _id, so the labels must stand in the order of NavButtonId, and a new
    // id needs its label here.
    const char* buttons[] = {UiButtons::Puzzles, UiButtons::Momentum, UiButtons::Offer};
    _analytics->TrackAction(UiScreens::Lobby, buttons[static_cast<std::size_t>(_id)]);
    _click->Execute(_lifetime.Token());
}

}  // namespace Kavo::Features::NavButtons
