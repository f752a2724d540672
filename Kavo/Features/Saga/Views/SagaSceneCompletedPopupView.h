#pragma once

#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/Prompts/ClickOrTimeoutPrompt.h"
#include "Kavo/Features/SkuSystem/Widgets/CommonRewardPanelWidgetView.h"

namespace Kavo::Features::Saga {

// An island is finished, and pays.
class SagaSceneCompletedPopupView : public BaseView {
public:
    const std::vector<Handle<SkuSystem::BaseSkuView>>& RewardViews() const { return _rewardPanel->SkuViews(); }
    void SetupRewards(const std::vector<SkuItemDataModel>& rewards) { _rewardPanel->Setup(rewards); }
    // Fades them in, one after the other.
    Task<> ShowRewardsAsync(CancellationToken token);
    Task<> AwaitForClickOrTimeout(CancellationToken token) {
        return _clickOrTimeoutPrompt->WaitForClickOrTimeoutAsync(std::move(token));
    }

private:
    Handle<SkuSystem::CommonRewardPanelWidgetView> _rewardPanel;
    Handle<ClickOrTimeoutPrompt> _clickOrTimeoutPrompt;

    BOOST_DESCRIBE_CLASS(SagaSceneCompletedPopupView, (BaseView), (), (), (_rewardPanel, _clickOrTimeoutPrompt))
};

}  // namespace Kavo::Features::Saga
