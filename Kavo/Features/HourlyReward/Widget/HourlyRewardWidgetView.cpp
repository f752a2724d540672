/*
 * Switches the widget between its ready and cooldown looks and writes the countdown and the amount
 * as text.
 */
#include "Kavo/Features/HourlyReward/Widget/HourlyRewardWidgetView.h"

#include "Kavo/Core/Utility/TimeText.h"
#include "Kavo/Features/SkuSystem/Views/SkuIcons.h"

namespace Kavo::Features::HourlyReward {

COMPONENT(HourlyRewardWidgetView);

// Changes the button together with both looks, so it can't be tapped while the cooldown is shown.
void HourlyRewardWidgetView::SetReady(bool isReady) {
    _claimButton->Interactable = isReady;
    _readyState->SetActive(isReady);
    _cooldownState->SetActive(!isReady);
}

void HourlyRewardWidgetView::SetCooldownState(std::int64_t secondsLeft) {
    SetReady(false);
    _countdownText->Text = FormatTimeSpan(secondsLeft);
}

void HourlyRewardWidgetView::SetRewardAmount(int amount) {
    _rewardAmountText->Text = SkuSystem::SkuAmountFormatter::Format(amount, SkuSystem::SkuAmountFormat::Full);
}

}  // namespace Kavo::Features::HourlyReward
