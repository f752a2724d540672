/*
 * Turns queued quest updates into an animation of the quest bar, followed by a ceremony for the
 * rewards. Callers either await PlayAsync, or use Postpone to release the rewards without a show.
 * The private coroutines nest: PlayInSpotlightAsync runs PlayUpdatesAsync, which switches the bar
 * with ShowNextQuestAsync where needed and sends points with FlyPointsAsync, whose first arrival
 * starts FillAsync. They take the bar as a handle and their data by value, because both are used
 * across waits.
 */
#pragma once

#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"
#include "Kavo/Core/A2BAnimation/A2BProviders.h"
#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Presentation/PresentationChain.h"
#include "Kavo/Core/Presentation/SpotlightSystem/ISpotlightManager.h"
#include "Kavo/Core/UI/AnimationSkip/IAnimationSkipService.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Core/Vibration/IVibrationSystem.h"
#include "Kavo/Features/Lobby/LobbyGate.h"
#include "Kavo/Features/Quest/IQuestProgressAnimator.h"
#include "Kavo/Features/Quest/QuestBarContent.h"
#include "Kavo/Features/Quest/QuestService.h"

namespace Kavo::Features::Quest {

// Hides the lobby while the bar fills up, and keeps the lobby's own popups back until the rewards are collected.
// However that ends, the lobby is shown again, the bar shows the quest that the player works on, and the counters show
// all that he has.
class QuestProgressAnimator final : public Object, public IQuestProgressAnimator {
public:
    // How long the bar of the finished quest stays before it makes room for the next one. The
    // player can skip this.
    static constexpr double FullBarHoldDurationSeconds = 0.2;
    // In seconds. Applies when no quest is active any more and no reward needs a ceremony.
    static constexpr double DelayBeforeHidingBar = 1.5;
    // Limits the objects in one flight, not the points that the bar gains.
    static constexpr int MaxFlyingSkus = 10;

    QuestProgressAnimator(Ref<IQuestModel> quests, Ref<QuestVisualUpdateQueueModel> visualUpdates,
                          Ref<IQuestProgressManager> progress, Ref<IQuestService> service, Ref<QuestBarContent> content,
                          Ref<SkuSystem::IPendingBalanceService> pending, Ref<ISpotlightManager> spotlight,
                          Ref<IPresentationChain> chain, Ref<IShowPopupControllerCommand> showPopup,
                          Ref<IAnimationSkipService> skipping, Ref<IA2BPresetProvider> presets,
                          Ref<IA2BFlyingPrefabProvider> prefabs, Ref<IA2BAnimationFactory> flights,
                          Ref<IVibrationSystem> vibration, Ref<IAssetLoader> assets, Ref<UIPlaceholder> placeholder,
                          Ref<Lobby::ILobbyGate> gate)
        : _quests(std::move(quests)),
          _visualUpdates(std::move(visualUpdates)),
          _progress(std::move(progress)),
          _service(std::move(service)),
          _content(std::move(content)),
          _pending(std::move(pending)),
          _spotlight(std::move(spotlight)),
          _chain(std::move(chain)),
          _showPopup(std::move(showPopup)),
          _skipping(std::move(skipping)),
          _presets(std::move(presets)),
          _prefabs(std::move(prefabs)),
          _flights(std::move(flights)),
          _vibration(std::move(vibration)),
          _assets(std::move(assets)),
          _placeholder(std::move(placeholder)),
          _gate(std::move(gate)) {}

    // Returns at once when nothing is queued. A failure of the playback is thrown only after the
    // bar, the spotlight and the rewards have been put in order.
    Task<> PlayAsync(Handle<IDailyQuestBarView> questBarView, CancellationToken token) override;
    // Confirms the pending rewards of the queued quests, but leaves the updates in the queue.
    void Postpone() override;

private:
    using Bar = Handle<IDailyQuestBarView>;
    using Updates = QuestVisualUpdateQueueModel::Updates;
    using QuestIds = std::vector<std::string>;

    // Takes those quests out of `unseen` whose rewards the player has seen.
    Task<> PlayInSpotlightAsync(Bar bar, Updates updates, Ref<QuestIds> unseen, CancellationToken token);
    // Returns the quests whose rewards are to be celebrated.
    Task<QuestIds> PlayUpdatesAsync(Bar bar, Updates updates, CancellationToken token);
    Task<> ShowNextQuestAsync(Bar bar, QuestVisualUpdate update, CancellationToken token);
    // Completes when the flight is over, which includes filling the bar.
    Task<> FlyPointsAsync(Bar bar, QuestVisualUpdate update, CancellationToken token);
    Task<> FillAsync(Bar bar, QuestVisualUpdate update, CancellationToken token);
    Task<> PlayCeremonyAsync(Bar bar, QuestIds completed, CancellationToken token);
    // Expects a bar that still exists, so PlayAsync checks the handle first. With no active quest,
    // it hides the bar.
    void ShowActiveQuest(const Bar& bar);

    Ref<IQuestModel> _quests;
    // Holds the queued updates and also the progress that the bar shows, which is where a playback
    // starts.
    Ref<QuestVisualUpdateQueueModel> _visualUpdates;
    Ref<IQuestProgressManager> _progress;
    Ref<IQuestService> _service;
    Ref<QuestBarContent> _content;
    Ref<SkuSystem::IPendingBalanceService> _pending;
    Ref<ISpotlightManager> _spotlight;
    Ref<IPresentationChain> _chain;
    Ref<IShowPopupControllerCommand> _showPopup;
    Ref<IAnimationSkipService> _skipping;
    Ref<IA2BPresetProvider> _presets;
    Ref<IA2BFlyingPrefabProvider> _prefabs;
    Ref<IA2BAnimationFactory> _flights;
    Ref<IVibrationSystem> _vibration;
    Ref<IAssetLoader> _assets;
    Ref<UIPlaceholder> _placeholder;
    // Locked for the whole of PlayAsync.
    Ref<Lobby::ILobbyGate> _gate;
};

}  // namespace Kavo::Features::Quest
