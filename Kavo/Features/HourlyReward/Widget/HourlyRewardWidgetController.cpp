/*
 * Shows the reward while the feature is available, counts down to the next claim and claims on a
 * tap. Each change of availability first hides the widget, so showing it again leaves no second
 * panel or timer behind. A change of the claim time restarts the countdown, which is also how a
 * successful claim leads back to the cooldown. ClaimAsync blocks input, claims, plays the panel's
 * animation and then lets the reward fly.
 */
#include "Kavo/Features/HourlyReward/Widget/HourlyRewardWidgetController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/UI/SpaceUtils.h"

namespace Kavo::Features::HourlyReward {

static const ClassLogger Log("HourlyRewardWidgetController");

static constexpr auto CountdownTimerId = "hourly-reward-countdown";
static constexpr auto InputBlockSource = "HourlyRewardWidgetController";

void HourlyRewardWidgetController::Initialize() {
    AddDisposable(_service->IsAvailable().Changed().Subscribe(this, &HourlyRewardWidgetController::OnAvailableChanged));
    AddDisposable(_service->NextClaimTimeUtc().Changed().Subscribe(this, [](HourlyRewardWidgetController* self, auto) {
        // The service sets the claim time before it becomes available, so this can run while the
        // widget is hidden. Show then starts the countdown itself.
        if (self->_rewardPanel) {
            self->ScheduleCountdown();
        }
    }));
    // The feature may already run by now, and then no change would tell.
    OnAvailableChanged(_service->IsAvailable().Value());
}

void HourlyRewardWidgetController::Dispose() {
    // A claim under way is cancelled before Hide disposes the panel that it animates.
    _lifetime.Cancel();
    Hide();
    ViewController::Dispose();
}

void HourlyRewardWidgetController::OnAvailableChanged(bool isAvailable) {
    Hide();
    if (isAvailable) {
        Show();
    }
}

void HourlyRewardWidgetController::Show() {
    View()->SetVisible(true);
    _rewardPanel = _skuWidgets->CreateRewardPanel(View()->RewardPanel(), IHourlyRewardService::RewardId);
    const auto reward = _rewards->GetRewardContent(IHourlyRewardService::RewardId).Skus;
    // The label has room for one amount, that of the first SKU. Without content it shows 0.
    View()->SetRewardAmount(reward.empty() ? 0 : SkuExtensions::GetAmount(reward.front()));
    ScheduleCountdown();
    _claimClicked = View()->ClaimButtonClicked().Subscribe(this, &HourlyRewardWidgetController::OnClaimClicked);
}

void HourlyRewardWidgetController::Hide() {
    _claimClicked.Reset();
    _countdown.clear();
    _timers->RemoveTimer(CountdownTimerId, false);
    // Dispose comes through here too, so a view isn't taken for granted.
    if (View()) {
        View()->SetVisible(false);
    }
    // The field is emptied first, so the widget already counts as hidden while the panel is
    // disposed.
    if (const auto panel = std::exchange(_rewardPanel, nullptr)) {
        panel->Dispose();
    }
}

void HourlyRewardWidgetController::ScheduleCountdown() {
    _countdown.clear();
    _timers->RemoveTimer(CountdownTimerId, false);
    const auto seconds = static_cast<std::int64_t>(
        ToSeconds(std::max(_service->NextClaimTimeUtc().Value() - _clock->UtcNow(), TimeSpan::zero())));
    // A claim time in the past gives zero: no timer is made, and the ready state is shown at once.
    if (seconds > 0) {
        const auto timer = _timers->CreateTimer(CountdownTimerId, TimerType::Unscaled, seconds);
        _countdown.push_back(timer->TimerTicked.Subscribe(this, &HourlyRewardWidgetController::OnSecondsLeft));
        _countdown.push_back(timer->TimerEnded.Subscribe(
            this, [](HourlyRewardWidgetController* self, const auto&) { self->OnSecondsLeft(0); }));
    }
    // Shows the state now instead of at the first tick.
    OnSecondsLeft(seconds);
}

void HourlyRewardWidgetController::OnSecondsLeft(std::int64_t seconds) {
    if (seconds > 0) {
        View()->SetCooldownState(seconds);
    } else {
        View()->SetReadyState();
    }
}

void HourlyRewardWidgetController::OnClaimClicked() {
    _analytics->TrackAction(UiScreens::Lobby, UiButtons::Collect);
    Forget(ClaimAsync(_lifetime.Token()), Log, _lifetime.Token());
}

Task<> HourlyRewardWidgetController::ClaimAsync(CancellationToken token) {
    _inputBlock->Lock(InputBlockSource);
    // Unlocks on every way out, be it a refused claim, an exception or the end of the flights. It
    // holds the overlay itself and so doesn't need the controller.
    const Subscription unlock([overlay = _inputBlock] { overlay->Unlock(InputBlockSource); });
    const auto report = [](const std::exception_ptr& error) {
        ErrorHandler::Report(Errors::HourlyReward::ClaimFailedError, "Exception in ClaimAsync", error);
    };
    // Built before the claim, so the flights show the reward as it was at the tap.
    const auto flights = Flights();
    try {
        _service->Claim();
    } catch (...) {
        report(std::current_exception());
        co_return;
    }
    // Settled turns a failure into a value, so a broken animation is reported and the flights
    // still follow.
    if (const auto shown = co_await Settled(_rewardPanel->ShowClaimAnimationAsync(token)); shown.IsFailed()) {
        report(shown.Error());
    }
    // However the flights end, the reward is no longer pending afterwards.
    co_await _flights->ExecuteAsync(flights, token);
}

Lobby::FlyingSkuAnimationBatch HourlyRewardWidgetController::Flights() const {
    Lobby::FlyingSkuAnimationBatch batch;
    const auto position = SpaceUtils::WorldToUILocalPosition(
        View()->SourceAnchor()->Position(), _canvases->A2BAnimations()->OwnTransform(), _cameras->UI(), _cameras->UI());
    for (const auto& sku : _rewards->GetRewardContent(IHourlyRewardService::RewardId).Skus) {
        // The same id under which the claim made the reward pending.
        batch.Animations.push_back({sku, {position.X, position.Y}, IHourlyRewardService::RewardId});
    }
    return batch;
}

}  // namespace Kavo::Features::HourlyReward
