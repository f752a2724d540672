#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Core/TimerService/ITimerService.h"
#include "Kavo/Features/Quest/QuestBarContent.h"
#include "Kavo/Features/Quest/QuestVisualUpdateQueueModel.h"
#include "Kavo/Features/SkuSystem/Widgets/FlyingSkuTargetWidgetsRegistry.h"

namespace Kavo::Features::Quest {

// Shows in the lobby's bar the quest that the player works on. After a round, the bar stays as he knows it until the
// new points are played back there.
class DailyQuestBarController final : public ViewController<IDailyQuestBarView>, public IInitializable {
public:
    DailyQuestBarController(Ref<IQuestModel> quests, Ref<QuestVisualUpdateQueueModel> visualUpdates,
                            Ref<QuestBarContent> content, Ref<QuestFeatureConfiguration> configuration,
                            Ref<ITimerService> timers, Ref<SkuSystem::FlyingSkuTargetWidgetsRegistry> targets,
                            Ref<IShowPopupControllerCommand> showPopup, Ref<IUiAnalyticsTracker> analytics)
        : _quests(std::move(quests)),
          _visualUpdates(std::move(visualUpdates)),
          _content(std::move(content)),
          _configuration(std::move(configuration)),
          _timers(std::move(timers)),
          _targets(std::move(targets)),
          _showPopup(std::move(showPopup)),
          _analytics(std::move(analytics)) {}

    void Initialize() override;
    void Dispose() override;

private:
    void OnQuestChanged();
    Task<> RefreshAsync(CancellationToken token);
    // Shows the quest with the progress that the player has last seen.
    Task<> ShowQuestAsync(CancellationToken token);
    void OnClicked();

    Ref<IQuestModel> _quests;
    Ref<QuestVisualUpdateQueueModel> _visualUpdates;
    Ref<QuestBarContent> _content;
    Ref<QuestFeatureConfiguration> _configuration;
    Ref<ITimerService> _timers;
    Ref<SkuSystem::FlyingSkuTargetWidgetsRegistry> _targets;
    Ref<IShowPopupControllerCommand> _showPopup;
    Ref<IUiAnalyticsTracker> _analytics;
    CancellationSource _lifetime;
};

}  // namespace Kavo::Features::Quest
