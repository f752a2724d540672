/*
 * Declares the popup that shows the active quest with its rewards and the time left. The base
 * class drives it through the overridden hooks, from FlowAsync() to OnStop(). FlowAsync() sets up
 * the view and the subscriptions, which the handlers then use until the popup stops.
 */
#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Audio/MusicDucking.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/TimerService/ITimerService.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/Quest/QuestBarContent.h"

namespace Kavo::Features::Quest {

class DailyQuestPopupView;

// Tells more of the quest that the player works on, and leads him into a round. Closes by itself when there is no quest
// any more.
class DailyQuestPopupController final : public SuspendableViewController<> {
public:
    DailyQuestPopupController(Ref<UIPlaceholder> placeholder, Ref<IQuestModel> quests,
                              Ref<QuestFeatureConfiguration> configuration, Ref<QuestBarContent> content,
                              Ref<SkuSystem::IRewardsRegistry> rewards, Ref<ITimerService> timers,
                              Ref<IBackgroundMusicService> music, Ref<IShowPopupControllerCommand> showPopup,
                              Ref<IUiAnalyticsTracker> analytics)
        : _placeholder(std::move(placeholder)),
          _quests(std::move(quests)),
          _configuration(std::move(configuration)),
          _content(std::move(content)),
          _rewards(std::move(rewards)),
          _timers(std::move(timers)),
          _music(std::move(music)),
          _showPopup(std::move(showPopup)),
          _analytics(std::move(analytics)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    Task<> OnSuspendAsync(CancellationToken token) override;
    Task<> OnResumeAsync(CancellationToken token) override;
    void OnStop() override;

    // Needs the loaded view and a quest with at least one target, since it shows the first one.
    void ShowQuest(const QuestState& quest);
    // Hears of all changes of the model, but acts just when no quest is left.
    void OnQuestChanged();
    void OnClose();
    void OnPlay();

    Ref<UIPlaceholder> _placeholder;
    Ref<IQuestModel> _quests;
    Ref<QuestFeatureConfiguration> _configuration;
    Ref<QuestBarContent> _content;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<ITimerService> _timers;
    // Ducks on resuming and restores on suspending, closing or stopping. Restoring may happen
    // twice, as when a tap on close is followed by OnStop().
    MusicDucking _music;
    Ref<IShowPopupControllerCommand> _showPopup;
    Ref<IUiAnalyticsTracker> _analytics;
    // Empty until FlowAsync() has loaded it.
    Handle<DailyQuestPopupView> _view;
    // Kept apart from the subscriptions that last until the popup stops, because OnClose() ends it
    // early.
    Subscription _closeClicked;
};

}  // namespace Kavo::Features::Quest
