#pragma once

#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/Presentation/InputBlockOverlay.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/Cameras/TransformFollower.h"
#include "Kavo/Core/UI/ContainerProvider.h"
#include "Kavo/Features/Saga/Models/ISagaModel.h"
#include "Kavo/Features/Saga/Models/ISagaProgressionModel.h"
#include "Kavo/Features/Saga/Views/ISagaSceneView.h"

namespace Kavo::Features::Saga {

struct SagaScreenArguments {
    std::string SceneId;
};

// Shows one island until it is cancelled, and plays there what flows ask of the animation mediator.
class SagaScreenController final : public ViewControllerWithResultBase<SagaScreenArguments> {
public:
    SagaScreenController(Ref<IAnimationMediator> animations, Ref<ISagaProgressionModel> progression,
                         Ref<ISagaModel> saga, Ref<IContainerProvider> containers, Ref<ITransformFollower> follower,
                         Ref<ICameraBoundingBoxFitter> fitter, Ref<IInputBlockOverlay> input,
                         Ref<UIPlaceholder> placeholder, Ref<IAspectRatioConstrain> aspectRatioConstrain,
                         Ref<ICameraProvider> cameras)
        : _animations(std::move(animations)),
          _progression(std::move(progression)),
          _saga(std::move(saga)),
          _containers(std::move(containers)),
          _follower(std::move(follower)),
          _fitter(std::move(fitter)),
          _input(std::move(input)),
          _placeholder(std::move(placeholder)),
          _aspectRatioConstrain(std::move(aspectRatioConstrain)),
          _cameras(std::move(cameras)) {}

private:
    void OnStart() override;
    Task<> FlowAsync(CancellationToken token) override;
    // Returns the island's asset id. The caller can't look it up afterwards: the island may be off the map by then.
    Task<std::string> LoadAsync(CancellationToken token);
    Task<> LoadDaughterAsync(CancellationToken token);
    Task<> PreloadBuyItemsPopupAsync(std::string assetId, CancellationToken token);
    void Refresh();
    // Puts the camera back in its place, which an interrupted flight may have changed.
    void PutCameraBack();

    Task<> OnItemPurchased(ItemPurchasedAnimation animation, CancellationToken token);
    Task<> OnAllItemsPurchased(AllItemsPurchasedAnimation animation, CancellationToken token);
    Task<> OnSceneComplete(SceneCompleteAnimation animation, CancellationToken token);
    Task<> OnSceneIntro(SceneIntroAnimation animation, CancellationToken token);
    Task<> OnSceneReset(SagaSceneResetAnimation animation, CancellationToken token);
    // Calls `play` as soon as the island is loaded; does nothing if it can't be loaded. Blocks taps meanwhile if
    // `source` is given, which names who blocks them.
    template <class TPlay>
    Task<> PlayAsync(const char* source, TPlay play, CancellationToken token);

    Ref<IAnimationMediator> _animations;
    Ref<ISagaProgressionModel> _progression;
    Ref<ISagaModel> _saga;
    Ref<IContainerProvider> _containers;
    Ref<ITransformFollower> _follower;
    Ref<ICameraBoundingBoxFitter> _fitter;
    Ref<IInputBlockOverlay> _input;
    Ref<UIPlaceholder> _placeholder;
    Ref<IAspectRatioConstrain> _aspectRatioConstrain;
    Ref<ICameraProvider> _cameras;
    Handle<ISagaSceneView> _view;
    CompletionSource<> _loaded;  // completes when the island is loaded, or couldn't be
};

}  // namespace Kavo::Features::Saga
