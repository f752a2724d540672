/*
 * Takes items that have been paid for and answers how far the player has come with them. It
 * neither charges stars nor stores anything itself; it reads the models and drives animations.
 */
#pragma once

#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/Presentation/InputBlockOverlay.h"
#include "Kavo/Features/Saga/Animations/SagaAnimations.h"
#include "Kavo/Features/Saga/Controllers/SagaSceneCompletionChecker.h"

namespace Kavo::Features::Saga {

// One item gets its own animation together with what it unlocks; any other number is shown as a
// group.
struct BuySceneItemFlowArguments {
    std::vector<SagaItemData> Items;
    bool operator==(const BuySceneItemFlowArguments&) const = default;
};

// Unknown is the zero value, and the flow never completes with it. AllScenesCompleted takes the
// place of SceneFinished when no content is left after the island's end.
enum class BuySceneItemFlowResult : std::int32_t { Unknown, SceneNotFinished, SceneFinished, AllScenesCompleted };

// Shows how the bought items appear on the island. If they finish the island, its end follows.
class BuySceneItemFlowController final
    : public Veltrano::Controllers::ControllerWithResultBase<BuySceneItemFlowArguments, BuySceneItemFlowResult> {
public:
    BuySceneItemFlowController(Ref<IAnimationMediator> animations, Ref<ISagaModel> saga,
                               Ref<ISagaProgressionModel> progression, Ref<IInputBlockOverlay> input,
                               Ref<SagaSceneCompletionChecker> completion)
        : _animations(std::move(animations)),
          _saga(std::move(saga)),
          _progression(std::move(progression)),
          _input(std::move(input)),
          _completion(std::move(completion)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    // Returns when the animation is over, and keeps input locked until then.
    Task<> PlayAsync(CancellationToken token);
    // The items that can be bought now because `item` was bought.
    std::vector<std::string> UnlockedBy(const SagaItemData& item) const;

    Ref<IAnimationMediator> _animations;
    Ref<ISagaModel> _saga;
    Ref<ISagaProgressionModel> _progression;
    Ref<IInputBlockOverlay> _input;
    Ref<SagaSceneCompletionChecker> _completion;
};

}  // namespace Kavo::Features::Saga
