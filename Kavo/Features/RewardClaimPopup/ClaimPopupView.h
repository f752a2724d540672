/*
 * Shows a title, a panel of rewards and a button to collect them. The view just gives access to
 * its parts; the controller fills the panel, shows the view and then waits for the click or the
 * timeout.
 */
#pragma once

#include "Engine/Localization/LocalizedLabel.h"
#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/Prompts/ClickOrTimeoutPrompt.h"
#include "Kavo/Features/SkuSystem/Widgets/RewardPanelWidgetView.h"

namespace Kavo::Features::RewardClaimPopup {

class ClaimPopupView : public BaseView {
public:
    void SetTitle(const Localization::Entry& title, const std::string& argument = "") {
        _titleText->Bind(title, argument);
    }
    Handle<SkuSystem::RewardPanelWidgetView> RewardPanelView() const { return _rewardPanel; }
    // Not a coroutine, so the button appears with the call itself. Call it once the rewards have
    // been shown.
    Task<> AwaitForClickOrTimeout(CancellationToken token) {
        _claimButton->SetActive(true);
        return _clickPrompt->WaitForClickOrTimeoutAsync(std::move(token));
    }

private:
    Handle<LocalizedLabel> _titleText;
    Handle<SkuSystem::RewardPanelWidgetView> _rewardPanel;
    Handle<ClickOrTimeoutPrompt> _clickPrompt;
    Handle<SceneObject> _claimButton;  // off until the player may collect

    BOOST_DESCRIBE_CLASS(ClaimPopupView, (BaseView), (), (), (_titleText, _rewardPanel, _clickPrompt, _claimButton))
};

}  // namespace Kavo::Features::RewardClaimPopup
