#pragma once

#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/Presentation/InputBlockOverlay.h"
#include "Kavo/Core/Presentation/PopupOverlayManager.h"
#include "Kavo/Core/Presentation/PresentationChain.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/CanvasProvider.h"
#include "Kavo/Features/Lobby/FlyingSku/FlyingSkuAnimationBatch.h"
#include "Kavo/Features/Saga/Commands/SagaSaveCommand.h"
#include "Kavo/Features/Saga/Controllers/SagaSceneCompletionChecker.h"
#include "Kavo/Features/Saga/Views/SagaSceneCompletedPopupView.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::Saga {

// Pays for the current island, which is finished; no other class does. The reward, and the fact that it was paid, are
// stored together before anything flies.
class SagaShowSceneCompletePopupController final : public ViewControllerWithResultBase<> {
public:
    SagaShowSceneCompletePopupController(Ref<UIPlaceholder> placeholder, Ref<ISagaProgressionModel> progression,
                                         Ref<SkuSystem::IRewardsRegistry> rewards, Ref<ICanvasProvider> canvases,
                                         Ref<ICameraProvider> cameras, Ref<IPresentationChain> chain,
                                         Ref<SkuSystem::IPendingBalanceService> pending,
                                         Ref<SkuSystem::IRewardClaimService> claims,
                                         Ref<Lobby::IPendingRewardAnimations> flights,
                                         Ref<SkuSystem::IBalanceContext> balanceContext,
                                         Ref<IPopupOverlayManager> overlays, Ref<IInputBlockOverlay> input,
                                         Ref<SagaSaveCommand> save, Ref<SagaSceneCompletionChecker> completion,
                                         Ref<ISagaModel> saga)
        : _placeholder(std::move(placeholder)),
          _progression(std::move(progression)),
          _rewards(std::move(rewards)),
          _canvases(std::move(canvases)),
          _cameras(std::move(cameras)),
          _chain(std::move(chain)),
          _pending(std::move(pending)),
          _claims(std::move(claims)),
          _flights(std::move(flights)),
          _balanceContext(std::move(balanceContext)),
          _overlays(std::move(overlays)),
          _input(std::move(input)),
          _save(std::move(save)),
          _completion(std::move(completion)),
          _saga(std::move(saga)) {}

private:
    void OnStart() override;
    void OnStop() override;
    Task<> FlowAsync(CancellationToken token) override;
    Task<> ClaimFlowAsync(CancellationToken token);
    // Whether the island can still be paid. The progress may have been replaced while the player looked at the reward.
    // A new map doesn't matter.
    bool IsStillDue() const;
    void Claim();
    // Returns false if there is nothing to animate.
    bool TryEnqueueRewardAnimations();
    // Hides this popup's own backdrop. Further calls do nothing.
    void HideBackdrop();

    Ref<UIPlaceholder> _placeholder;
    Ref<ISagaProgressionModel> _progression;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<ICanvasProvider> _canvases;
    Ref<ICameraProvider> _cameras;
    Ref<IPresentationChain> _chain;
    Ref<SkuSystem::IPendingBalanceService> _pending;
    Ref<SkuSystem::IRewardClaimService> _claims;
    Ref<Lobby::IPendingRewardAnimations> _flights;
    Ref<SkuSystem::IBalanceContext> _balanceContext;
    Ref<IPopupOverlayManager> _overlays;
    Ref<IInputBlockOverlay> _input;
    Ref<SagaSaveCommand> _save;
    Ref<SagaSceneCompletionChecker> _completion;
    Ref<ISagaModel> _saga;
    Ref<IPopupOverlayHandle> _backdrop;
    Handle<SagaSceneCompletedPopupView> _view;
    Ref<const SagaSceneData> _scene;  // as it was when the popup came
    SkuCollectionDto _reward;
};

}  // namespace Kavo::Features::Saga
