#pragma once

#include "Engine/UI/Button.h"
#include "Kavo/Core/UI/IView.h"
#include "Kavo/Features/SkuSystem/Widgets/RewardPanelWidgetView.h"

namespace Kavo::Features::HourlyReward {

// Shows in the lobby that the reward can be collected, or the time until then. The lobby binds its controller.
class HourlyRewardWidgetView : public Component, public virtual IView {
public:
    Event<>& ClaimButtonClicked() { return _claimButton->Clicked; }
    Handle<SkuSystem::RewardPanelWidgetView> RewardPanel() const { return _rewardPanel; }
    // Where the rewards begin to fly.
    Handle<RectTransform> SourceAnchor() const { return &OwnTransform(); }

    void SetReadyState() { SetReady(true); }
    void SetCooldownState(std::int64_t secondsLeft);
    void SetVisible(bool isVisible) { Owner().SetActive(isVisible); }
    void SetRewardAmount(int amount);

private:
    void SetReady(bool isReady);

    Handle<Button> _claimButton;
    Handle<Label> _countdownText;
    Handle<Label> _rewardAmountText;
    Handle<SkuSystem::RewardPanelWidgetView> _rewardPanel;
    Handle<SceneObject> _readyState;
    Handle<SceneObject> _cooldownState;

    BOOST_DESCRIBE_CLASS(HourlyRewardWidgetView, (Component), (), (),
                         (_claimButton, _countdownText, _rewardAmountText, _rewardPanel, _readyState, _cooldownState))
};

}  // namespace Kavo::Features::HourlyReward
