#pragma once

#include "Kavo/Features/Saga/Animations/SagaTaskAnimation.h"
#include "Kavo/Features/Saga/Cameras/SagaCameraSettings.h"
#include "Kavo/Features/Saga/Views/ISagaSceneView.h"

namespace Kavo::Features::Saga {

// Stands on the root of an island. Its template lists what changes on the island with each item that can be bought.
class SagaSceneView : public Component, public ISagaSceneView {
public:
    void Init(const std::vector<std::string>& purchasedItems, const std::vector<std::string>& unlockedItems,
              Ref<ICameraBoundingBoxFitter> cameraFitter) override;
    void SetDaughterTaskCompletionView(Handle<Daughter::IDaughterTaskCompletionView> view) override {
        _daughter = std::move(view);
    }
    Handle<RectTransform> CameraTransform() const override { return _cameraTransform; }

    Task<> ShowItemsAsync(std::vector<ItemPurchasedAnimation> items, CancellationToken token) override;
    Task<> ShowIntroAnimAsync(CancellationToken token) override;
    Task<> ShowCompletedAnimAsync(CancellationToken token) override;

private:
    struct Reveal {
        SagaTaskAnimation* Task;
        std::vector<std::string> UnlockedItems;
    };

    SagaTaskAnimation* FindTask(std::string_view id);
    // Reports items that have no task, and leaves them out.
    std::vector<Reveal> FindTasks(const std::vector<ItemPurchasedAnimation>& items);
    float SecondsTo(Vector3 position) const;

    // Moves the camera to the first item's own camera. If it has none, moves it to where all items without one can be
    // seen.
    Task<> PlayCameraTransitionIn(const std::vector<Reveal>& reveals, CancellationToken token);
    // Moves the camera back to where it stood before the first item.
    Task<> PlayCameraTransitionOut(const SagaTaskAnimation& task, CancellationToken token);
    Task<> PlayTaskRevealAsync(SagaTaskAnimation& task, bool isCelebrated, CancellationToken token);
    Task<> PlayDaughterCompletionDelayedAsync(CancellationToken token);
    Task<> UnlockAsync(std::vector<std::string> itemIds, CancellationToken token);

    Handle<RectTransform> _cameraTransform;
    std::vector<SagaTaskAnimation> _taskAnimations;
    float _postAnimationDelay = 0.25f;
    SagaCameraSettings _cameraSettings;
    float _introZoomZOffset = 1;
    float _introZoomDuration = 2;
    float _completionZoomZOffset = 1;
    float _completionZoomDuration = 2;
    std::string _completionAnimation;  // the name of an object that is switched on when the island is finished
    float _daughterCompletionDelaySeconds = 1;

    Handle<Daughter::IDaughterTaskCompletionView> _daughter;
    Ref<ICameraBoundingBoxFitter> _fitter;
    bool _isBound = false;
    CameraTransformData _rest;  // where the camera stands at rest, while it is away

    BOOST_DESCRIBE_CLASS(SagaSceneView, (Component), (), (),
                         (_cameraTransform, _taskAnimations, _postAnimationDelay, _cameraSettings, _introZoomZOffset,
                          _introZoomDuration, _completionZoomZOffset, _completionZoomDuration, _completionAnimation,
                          _daughterCompletionDelaySeconds))
};

}  // namespace Kavo::Features::Saga
