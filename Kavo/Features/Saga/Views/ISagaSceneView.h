#pragma once

#include "Kavo/Core/UI/Cameras/CameraBoundingBoxFitter.h"
#include "Kavo/Features/Daughter/DaughterTaskCompletionView.h"
#include "Kavo/Features/Saga/Animations/SagaAnimations.h"

namespace Kavo::Features::Saga {

// An island in the world. Flows don't know it: they ask the animation mediator, and the SagaScreenController that shows
// the island asks this. One thing plays at a time.
class ISagaSceneView {
public:
    virtual ~ISagaSceneView() = default;

    // Puts everything into its place: what is bought, what can be bought now, all else. Again whenever that changes.
    virtual void Init(const std::vector<std::string>& purchasedItems, const std::vector<std::string>& unlockedItems,
                      Ref<ICameraBoundingBoxFitter> cameraFitter) = 0;
    // Without her, nobody celebrates.
    virtual void SetDaughterTaskCompletionView(Handle<Daughter::IDaughterTaskCompletionView> view) = 0;
    // Where the world's camera stands at rest.
    virtual Handle<RectTransform> CameraTransform() const = 0;

    // What was bought, in that order, and what can be bought because of it. The camera goes there, and back to where it
    // stood. What the island doesn't know is passed over.
    virtual Task<> ShowItemsAsync(std::vector<ItemPurchasedAnimation> items, CancellationToken token) = 0;
    // The camera comes nearer.
    virtual Task<> ShowIntroAnimAsync(CancellationToken token) = 0;
    // It draws back, to see all of it.
    virtual Task<> ShowCompletedAnimAsync(CancellationToken token) = 0;
};

}  // namespace Kavo::Features::Saga
