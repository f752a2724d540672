#pragma once

#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"
#include "Kavo/Core/A2BAnimation/A2BProviders.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/Presentation/InputBlockOverlay.h"
#include "Kavo/Core/Presentation/SpotlightSystem/ISpotlightManager.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Core/Vibration/IVibrationSystem.h"
#include "Kavo/Features/Lobby/FlyingSku/FlyingSkuAnimationBatch.h"
#include "Kavo/Features/Lobby/LobbyGate.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::Quest {

class QuestRewardCeremonyView;

struct QuestRewardCeremonyArguments {
    Handle<RectTransform> Source;  // where the containers come from
    // In the order in which their containers are opened. The player has the rewards already, as pending balances.
    std::vector<std::string> CompletedQuestIds;
    // Called when the popup appears.
    std::function<void()> OnFlightStarted;
    // Ends the flights of the rewards, which may go on when the popup is gone.
    CancellationToken FlyingSkuCancellationToken;
};

// Celebrates quests that are done: a container for each of them opens, what was in there gathers in a panel, and the
// player collects all of it with one tap.
class QuestRewardCeremonyController final : public SuspendableViewController<QuestRewardCeremonyArguments> {
public:
    static constexpr double ContainerFlightRevealDelay = 0.5;
    static constexpr double DelayBetweenContainerOffloads = 0.35;
    static constexpr double DelayBetweenRewards = 0.2;
    static constexpr double HideDelayAfterFlySpawnSeconds = 0.5;
    static constexpr double ContainerFadeDurationSeconds = 0.25;
    static constexpr double RewardReflowDurationSeconds = 0.25;

    QuestRewardCeremonyController(Ref<UIPlaceholder> placeholder, Ref<SkuSystem::IRewardsRegistry> rewards,
                                  Ref<SkuSystem::IPendingBalanceService> pending, Ref<ISpotlightManager> spotlight,
                                  Ref<IA2BFlyingPrefabProvider> prefabs, Ref<IA2BAnimationFactory> flights,
                                  Ref<Lobby::IFlyingSkuBatchCommand> flyingSkus, Ref<IVibrationSystem> vibration,
                                  Ref<ICanvasProvider> canvases, Ref<ICameraProvider> cameras,
                                  Ref<IInputBlockOverlay> inputBlock, Ref<Lobby::ILobbyGate> gate)
        : _placeholder(std::move(placeholder)),
          _rewards(std::move(rewards)),
          _pending(std::move(pending)),
          _spotlight(std::move(spotlight)),
          _prefabs(std::move(prefabs)),
          _flights(std::move(flights)),
          _flyingSkus(std::move(flyingSkus)),
          _vibration(std::move(vibration)),
          _canvases(std::move(canvases)),
          _cameras(std::move(cameras)),
          _inputBlock(std::move(inputBlock)),
          _gate(std::move(gate)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    Task<> OnSuspendAsync(CancellationToken token) override;

    Task<> ShowContainersAsync(CancellationToken token);
    Task<> OpenContainerAsync(std::string questId, CancellationToken token);
    // Makes room for new rewards. Those that were there glide to their new places, with their old amounts.
    void ArrangeRewards(const OrderedMap<SkuId, int>& before);
    Task<> FlyAsync(SkuId skuId, Vector2 from, Handle<RectTransform> to, std::function<void()> onArrived,
                    CancellationToken token);
    Task<> FlyOutAsync();
    Lobby::FlyingSkuAnimationBatch FlyOutBatch() const;
    // Where `rect` is on the canvas on which the rewards fly.
    Vector2 PlaceOf(const RectTransform& rect) const;

    Ref<UIPlaceholder> _placeholder;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<SkuSystem::IPendingBalanceService> _pending;
    Ref<ISpotlightManager> _spotlight;
    Ref<IA2BFlyingPrefabProvider> _prefabs;
    Ref<IA2BAnimationFactory> _flights;
    Ref<Lobby::IFlyingSkuBatchCommand> _flyingSkus;
    Ref<IVibrationSystem> _vibration;
    Ref<ICanvasProvider> _canvases;
    Ref<ICameraProvider> _cameras;
    Ref<IInputBlockOverlay> _inputBlock;
    Ref<Lobby::ILobbyGate> _gate;
    Ref<const SkuSystem::FlyingSkuSettings> _flyingSettings;
    Handle<QuestRewardCeremonyView> _view;
    // All rewards that came out so far, in the order of the panel.
    OrderedMap<SkuId, int> _shown;
};

}  // namespace Kavo::Features::Quest
