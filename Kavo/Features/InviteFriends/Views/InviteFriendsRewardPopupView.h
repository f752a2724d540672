#pragma once

#include "Engine/Animation/Tween.h"
#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/Prompts/ClickOrTimeoutPrompt.h"
#include "Kavo/Features/SkuSystem/Widgets/CommonRewardPanelWidgetView.h"

namespace Kavo::Features::InviteFriends {

class InviteFriendsRewardPopupView : public BaseView {
public:
    Handle<SkuSystem::CommonRewardPanelWidgetView> RewardPanel() const { return _rewardPanel; }
    // One item after the other.
    Task<> ShowRewardsAsync(CancellationToken token);
    Task<> AwaitForClickOrTimeout(CancellationToken token) {
        return _clickOrTimeoutPrompt->WaitForClickOrTimeoutAsync(std::move(token));
    }

private:
    Handle<SkuSystem::CommonRewardPanelWidgetView> _rewardPanel;
    Handle<ClickOrTimeoutPrompt> _clickOrTimeoutPrompt;

    BOOST_DESCRIBE_CLASS(InviteFriendsRewardPopupView, (BaseView), (), (), (_rewardPanel, _clickOrTimeoutPrompt))
};

}  // namespace Kavo::Features::InviteFriends
