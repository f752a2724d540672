#pragma once

#include "Kavo/Core/UI/Cameras/CameraBoundingBoxFitter.h"
#include "Kavo/Features/Daughter/DaughterTaskCompletionView.h"
#include "Kavo/Features/Saga/Animations/SagaAnimations.h"

namespace Kavo::Features::Saga {

// An island in the world. Flows don't know this interface: they ask the animation mediator, and the
// SagaScreenController that shows the island calls it. Only one animation plays at a time.
class ISagaSceneView {
public:
    virtual ~ISagaSceneView() = default;

    // Puts everything into its place: items that are bought, those that can be bought now, and all others. Call it
    // again whenever that changes.
    virtual void Init(const std::vector<std::string>& purchasedItems, const std::vector<std::string>& unlockedItems,
                      Ref<ICameraBoundingBoxFitter> cameraFitter) = 0;
    // Without this view, nobody celebrates purchases.
    virtual void SetDaughterTaskCompletionView(Handle<Daughter::IDaughterTaskCompletionView> view) = 0;
    // Where the world's camera stands at rest.
    virtual Handle<RectTransform> CameraTransform() const = 0;

    // Shows how the bought items appear, in that order, and then what can be bought because of them. The camera goes
    // there, and back to where it stood. Items that the island doesn't know are reported and left out.
    virtual Task<> ShowItemsAsync(std::vector<ItemPurchasedAnimation> items, CancellationToken token) = 0;
    // The camera comes nearer.
    virtual Task<> ShowIntroAnimAsync(CancellationToken token) = 0;
    // The camera draws back, to see the whole island.
    virtual Task<> ShowCompletedAnimAsync(CancellationToken token) = 0;
};

}  // namespace Kavo::Features::Saga
