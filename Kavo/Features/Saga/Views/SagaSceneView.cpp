/*
 * Puts an island's things into their states and directs the camera while new ones appear. Init()
 * comes first, since it binds the tasks and stores the camera fitter that all animations use.
 * ShowItemsAsync() then takes the purchases in order: the camera flies in, the thing appears, and
 * what it unlocked is shown. Init() alone decides the resting states.
 */
#include "Kavo/Features/Saga/Views/SagaSceneView.h"

namespace Kavo::Features::Saga {

COMPONENT(SagaSceneView);

void SagaSceneView::Init(const std::vector<std::string>& purchasedItems, const std::vector<std::string>& unlockedItems,
                         Ref<ICameraBoundingBoxFitter> cameraFitter) {
    _fitter = std::move(cameraFitter);
    // The tasks can't be bound earlier: the island's other objects are created after this component.
    if (!std::exchange(_isBound, true)) {
        for (auto& task : _taskAnimations) {
            task.Bind(Owner(), _cameraTransform->Position());
        }
    }
    // Several tasks may share a thing, whose state depends on whether any of them was bought.
    for (auto& task : _taskAnimations) {
        task.SetPurchasedFlag(false);
    }
    // The flags are all cleared before this loop, so that clearing one task can't undo what
    // another has set for a shared thing. An id in both lists counts as purchased.
    for (auto& task : _taskAnimations) {
        if (std::ranges::find(purchasedItems, task.Id) != purchasedItems.end()) {
            task.SetPurchasedAndCompleted();
        } else if (std::ranges::find(unlockedItems, task.Id) != unlockedItems.end()) {
            task.SetPurchasable();
        } else {
            task.SetInitialState();
        }
    }
}

// Null if the island has no such task. The pointer leads into `_taskAnimations`, so it holds only
// as long as that list isn't changed.
SagaTaskAnimation* SagaSceneView::FindTask(std::string_view id) {
    const auto task = std::ranges::find(_taskAnimations, id, &SagaTaskAnimation::Id);
    return task == _taskAnimations.end() ? nullptr : &*task;
}

std::vector<SagaSceneView::Reveal> SagaSceneView::FindTasks(const std::vector<ItemPurchasedAnimation>& items) {
    std::vector<Reveal> found;
    for (std::size_t i = 0; i < items.size(); i++) {
        const auto& id = items[i].Item.Id;
        if (auto* task = FindTask(id)) {
            found.push_back({task, items[i].UnlockedItems});
        } else {
            // The kind of error depends on the place: a single item, the first of several, or a
            // later one.
            ErrorHandler::Report(items.size() == 1 ? Errors::Saga::NamedItemTaskDefinitionNotFoundWarning
                                 : i == 0          ? Errors::Saga::FirstItemTaskDefinitionNotFoundWarning
                                                   : Errors::Saga::ItemTaskDefinitionNotFoundWarning,
                                 "No task definition found for item '" + id + "'");
        }
    }
    return found;
}

// Distance divided by speed, within limits. With a speed of 10 and limits of 0.5 and 2 s, a
// distance of 3 takes 0.5 s, 12 takes 1.2 s, and 50 takes 2 s.
float SagaSceneView::SecondsTo(Vector3 position) const {
    return std::clamp((position - _fitter->CameraPosition()).Length() / _cameraSettings.CameraZoomSpeed,
                      _cameraSettings.CameraMinAnimationDuration, _cameraSettings.CameraMaxAnimationDuration);
}

Task<> SagaSceneView::ShowItemsAsync(std::vector<ItemPurchasedAnimation> items, CancellationToken token) {
    auto reveals = FindTasks(items);
    // Noted before the first flight, because this is where the camera returns to.
    _rest = _fitter->GetCameraStartTransformData();
    const SagaTaskAnimation* seen = nullptr;
    while (!reveals.empty()) {
        auto& task = *reveals.front().Task;
        task.SetPurchasable();
        auto flight = ReadyTask();
        // The camera flies only for the first item or when the next one uses another camera. Items
        // in a row without their own camera share one shot.
        if (!seen || seen->OwnCamera() != task.OwnCamera()) {
            if (seen && seen->OwnCamera() && !task.OwnCamera()) {
                // The camera of the last item looks another way, so it goes back first.
                co_await PlayCameraTransitionOut(*seen, token);
            }
            flight = PlayCameraTransitionIn(reveals, token);
            if (task.WaitForCameraMotionComplete) {
                co_await flight;
            }
        }
        // Nothing has been seen before the first item, so the daughter celebrates that one only.
        co_await PlayTaskRevealAsync(task, !seen, token);
        // If the task hasn't waited for the camera, the camera may still be on its way.
        co_await std::move(flight);
        seen = &task;
        co_await Delay(task.PostDelay.value_or(_postAnimationDelay), token);
        // Taken out before the entry is erased. For the last item the camera returns first, so its
        // unlocked things appear in the resting view; for earlier items the camera stays where it
        // is.
        const auto unlocked = std::move(reveals.front().UnlockedItems);
        reveals.erase(reveals.begin());
        if (reveals.empty()) {
            co_await PlayCameraTransitionOut(task, token);
        }
        co_await UnlockAsync(unlocked, token);
    }
}

Task<> SagaSceneView::PlayCameraTransitionIn(const std::vector<Reveal>& reveals, CancellationToken token) {
    const auto& first = *reveals.front().Task;
    if (first.OwnCamera()) {
        return _fitter->PlayTransitionToTargetCameraIn(first.OwnCamera(), _cameraSettings.TransitionDataIn, token);
    }
    std::vector<Bounds> bounds;
    // Frames all remaining items that have no camera of their own, not just the first, so the
    // camera needn't move between them. The weight and zoom still come from the first.
    for (const auto& reveal : reveals) {
        if (!reveal.Task->OwnCamera()) {
            std::ranges::copy(reveal.Task->PrecalculatedBounds(), std::back_inserter(bounds));
        }
    }
    const auto centre = CalculateBoundsPivot(bounds, _fitter->CameraPosition(), first.CloserToCameraBoundsWeightFactor);
    const auto target =
        _fitter->CalculateTargetPosition(bounds, centre, first.ZoomFactor, _cameraSettings.ViewportPadding);
    return _fitter->MoveCameraToTargetAsync(target, SecondsTo(target), token);
}

Task<> SagaSceneView::PlayCameraTransitionOut(const SagaTaskAnimation& task, CancellationToken token) {
    if (task.OwnCamera()) {
        // Gives the fitter the place from before the first flight, so that leaving the item's
        // camera ends there.
        _fitter->SetCameraStartTransformData(_rest);
        return _fitter->PlayTransitionToTargetCameraOut(task.OwnCamera(), _cameraSettings.TransitionDataOut, token);
    }
    return _fitter->MoveCameraToTargetAsync(_rest.Position, SecondsTo(_rest.Position), std::move(token));
}

Task<> SagaSceneView::PlayTaskRevealAsync(SagaTaskAnimation& task, bool isCelebrated, CancellationToken token) {
    auto reveal = task.PlayAsync(token);
    return isCelebrated && _daughter ? WhenAll(std::move(reveal), PlayDaughterCompletionDelayedAsync(token)) : reveal;
}

Task<> SagaSceneView::PlayDaughterCompletionDelayedAsync(CancellationToken token) {
    co_await Delay(_daughterCompletionDelaySeconds, token);
    // Checked again after each wait, since the daughter's view may have been destroyed meanwhile.
    if (_daughter) {
        co_await _daughter->PlayCompletionAsync(token);
    }
    if (_daughter) {
        _daughter->SetActive(false);
    }
}

// Unlocks one after the other and skips unknown ids. The pause at the end comes only if something
// was shown.
Task<> SagaSceneView::UnlockAsync(std::vector<std::string> itemIds, CancellationToken token) {
    bool hasAny = false;
    for (const auto& id : itemIds) {
        if (auto* task = FindTask(id)) {
            co_await task->UnlockAsync(token);
            hasAny = true;
        }
    }
    if (hasAny) {
        co_await Delay(_postAnimationDelay, token);
    }
}

Task<> SagaSceneView::ShowIntroAnimAsync(CancellationToken token) {
    // Read before the jump below, which takes no time and moves the camera away; the visible
    // motion is the flight back here.
    const auto rest = _fitter->CameraPosition();
    co_await _fitter->MoveCameraToTargetAsync(_fitter->CalculateOffsetCameraPosition(-_introZoomZOffset), 0, token);
    co_await _fitter->MoveCameraToTargetAsync(rest, _introZoomDuration, token);
}

// Finishes with the camera's flight and doesn't wait for the effect. Without an effect, only the
// camera moves. It isn't brought back here.
Task<> SagaSceneView::ShowCompletedAnimAsync(CancellationToken token) {
    if (const auto effect = _completionAnimation.empty() ? nullptr : Owner().Find(_completionAnimation)) {
        effect->SetActive(true);
    }
    return _fitter->MoveCameraToTargetAsync(_fitter->CalculateOffsetCameraPosition(-_completionZoomZOffset),
                                            _completionZoomDuration, std::move(token));
}

}  // namespace Kavo::Features::Saga
