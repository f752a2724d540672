#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"
#include "Kavo/Features/Quest/IQuestModel.h"
#include "Kavo/Features/SkuSystem/Widgets/IBalancePanelWidgetView.h"

namespace Kavo::Features::Quest {

// Shows a quest: what it asks for, how far the player is, and what he gets. Flying quest points land on it.
class IDailyQuestBarView : public virtual IView, public SkuSystem::IFlyingSkuTargetWidgetView {
public:
    virtual void ShowObjective(const DailyQuestsTargetDataModel& target) = 0;
    virtual void ShowRewards(const std::vector<SkuItemDataModel>& rewards) = 0;
    // The text is empty for a quest without an end.
    virtual void SetQuestTimer(const std::string& timeLeft) = 0;
    // Does nothing while the bar is still filling up.
    virtual Task<> UpdateQuestBarProgressAsync(int progress, int target, CancellationToken token, bool animate) = 0;
    virtual int CurrentProgress() const = 0;
    virtual int CurrentTarget() const = 0;

    // Shows or hides the bar, at once or by growing and shrinking.
    virtual void ToggleDailyQuestBar(bool isVisible) = 0;
    virtual Task<> ToggleDailyQuestBarAsync(bool isVisible, CancellationToken token) = 0;
    virtual void ToggleQuestBarButton(bool isInteractable) = 0;
    virtual Event<>& DailyQuestBarButtonClickedEvent() = 0;

    virtual Handle<RectTransform> Transform() const = 0;
    // Where the container of the reward stands.
    virtual Handle<RectTransform> RewardAnchor() const = 0;
};

}  // namespace Kavo::Features::Quest
