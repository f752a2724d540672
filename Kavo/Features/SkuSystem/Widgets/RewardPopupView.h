#pragma once

#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/Prompts/ClickOrTimeoutPrompt.h"
#include "Kavo/Features/SkuSystem/Widgets/CommonRewardPanelWidgetView.h"

namespace Kavo::Features::SkuSystem {

// A reward in the middle of the screen, which the player collects by a tap anywhere. Its look: Styles/Reward.
class RewardPopupView : public BaseView {
public:
    IRewardPanelWidgetView& RewardPanel() const { return *_rewardPanel; }
    // Fades the items in, one after the other.
    Task<> ShowRewardsAsync(CancellationToken token);
    Task<> AwaitForClickOrTimeout(CancellationToken token) {
        return _clickOrTimeoutPrompt->WaitForClickOrTimeoutAsync(std::move(token));
    }

private:
    Handle<CommonRewardPanelWidgetView> _rewardPanel;
    Handle<ClickOrTimeoutPrompt> _clickOrTimeoutPrompt;

    BOOST_DESCRIBE_CLASS(RewardPopupView, (BaseView), (), (), (_rewardPanel, _clickOrTimeoutPrompt))
};

}  // namespace Kavo::Features::SkuSystem
