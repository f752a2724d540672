/*
 * A countdown is bound to one event and follows it until the event ends or the player finishes it.
 * Initialize() picks the starting state: hidden, zero or running. While it runs, ticks update the
 * text, a changed configuration binds the timer again or ends it, and a retirement stops it at
 * zero without calling _onEnded.
 */
#include "Kavo/Features/Monetization/Widget/Timer/TimerController.h"

#include "Kavo/Core/Utility/TimeText.h"

namespace Kavo::Features::Monetization {

void TimerController::Initialize() {
    const auto entry = _eventId.empty() ? nullptr : _configuration->GetEntry(_eventId);
    const bool isVisible = entry && entry->EndTimeSec.value_or(0) > 0 && !entry->IsUpcoming();
    View()->SetVisible(isVisible);
    if (!isVisible) {
        return;
    }
    // Asked before IsRunning(), so that a finished event shows zero and never gets to End().
    if (IsRetired()) {
        ShowSeconds(0);
    } else if (entry->IsRunning()) {
        _configurationChanged = _configuration->Changed().Subscribe(this, &TimerController::OnConfigurationChanged);
        if (_retirement) {
            _retirementChanged = _retirement->Changed().Subscribe(this, &TimerController::OnRetirementChanged);
        }
        Bind(*entry);
    } else {
        // The event was already over when the view opened, so _onEnded runs within Initialize().
        End();
    }
}

void TimerController::Dispose() {
    Unbind();
    ViewController::Dispose();
}

// Also used to bind again: assigning _ticked replaces the former subscription. The time is shown
// at once rather than at the next tick.
void TimerController::Bind(IFeatureConfigurationEntry& entry) {
    _timer = _timers->GetActiveTimer(entry.CountdownTimerId());
    _ticked = _timer->TimerTicked.Subscribe(this, &TimerController::ShowSeconds);
    ShowSeconds(_timer->RemainingTimeInSeconds());
}

void TimerController::Unbind() {
    _configurationChanged = {};
    _retirementChanged = {};
    _ticked = {};
    _timer = nullptr;
}

void TimerController::ShowSeconds(std::int64_t seconds) {
    View()->SetTime(FormatTimeSpan(seconds));
}

void TimerController::End() {
    ShowSeconds(0);
    if (_onEnded) {
        _onEnded();
    }
}

// Is also called when the event's time is over.
void TimerController::OnConfigurationChanged() {
    const auto entry = _configuration->GetEntry(_eventId);
    if (entry && entry->IsRunning()) {
        Bind(*entry);
        return;
    }
    // Done before End(), so that the controller has let go of its timer and subscriptions when
    // _onEnded runs.
    Unbind();
    if (IsRetired()) {
        ShowSeconds(0);
    } else {
        End();
    }
}

void TimerController::OnRetirementChanged() {
    if (IsRetired()) {
        Unbind();
        ShowSeconds(0);
    }
}

}  // namespace Kavo::Features::Monetization
