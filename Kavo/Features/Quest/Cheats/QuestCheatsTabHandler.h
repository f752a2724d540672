/*
 * Declares the quest tab of the cheat panel. The base class registers the tab and asks it for its
 * id, priority and content, and the content's buttons call the private actions. These share no
 * data of their own: they work on the game's quest objects, and only the cancellation source
 * belongs to the tab.
 */
#pragma once

#include "Base/EventBus.h"
#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Core/CheatSystem/ICheatsVisibilityToggle.h"
#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlay.h"
#include "Kavo/Features/Quest/IQuestProgressAnimator.h"
#include "Kavo/Features/Quest/QuestProgressManager.h"

namespace Kavo::Features::Quest {

// Moves the player along his chain of quests, or gives him another one.
class QuestCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    // The quest objects come as Lazy, so the tab doesn't need them resolved when it is created.
    // The registry is a plain Ref, because it goes straight to the base class.
    QuestCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Lazy<IQuestModel> quests, Lazy<IQuestQueueModel> queue,
                          Lazy<QuestFeatureState> state, Lazy<QuestFeatureConfiguration> configuration,
                          Lazy<IQuestPersistenceManager> persistence, Lazy<IQuestProgressManager> progress,
                          Lazy<IQuestProgressAnimator> animator, Lazy<IFeatureOverlay> overlay, Lazy<IEventBus> events,
                          Lazy<ICheatsVisibilityToggle> panel)
        : BaseCheatsTabHandler(std::move(registry)),
          _quests(std::move(quests)),
          _queue(std::move(queue)),
          _state(std::move(state)),
          _configuration(std::move(configuration)),
          _persistence(std::move(persistence)),
          _progress(std::move(progress)),
          _animator(std::move(animator)),
          _overlay(std::move(overlay)),
          _events(std::move(events)),
          _panel(std::move(panel)) {}

    void Dispose() override;

private:
    std::string TabId() const override { return "Quests"; }
    int TabPriority() const override { return 5; }
    void BuildContent() override;
    std::string StatusText() const;

    // Leaves the queue and the recompletion index alone, unlike CompleteAllQuests.
    void ResetState();
    // Without an active quest, this and CompleteAllQuests report a warning and change nothing.
    void CompleteCurrentQuest();
    void CompleteAllQuests();
    // Starts a copy of the chain, as an event of its own that runs for an hour.
    void ApplyNextEvent();
    // Gives the points as if a round had brought them.
    void GrantPoints(int amount);

    Lazy<IQuestModel> _quests;
    Lazy<IQuestQueueModel> _queue;
    Lazy<QuestFeatureState> _state;
    Lazy<QuestFeatureConfiguration> _configuration;
    Lazy<IQuestPersistenceManager> _persistence;
    Lazy<IQuestProgressManager> _progress;
    Lazy<IQuestProgressAnimator> _animator;
    Lazy<IFeatureOverlay> _overlay;
    Lazy<IEventBus> _events;
    Lazy<ICheatsVisibilityToggle> _panel;
    // Cancelled in Dispose and not renewed, so it ends the animation that GrantPoints started.
    CancellationSource _lifetime;
};

}  // namespace Kavo::Features::Quest
