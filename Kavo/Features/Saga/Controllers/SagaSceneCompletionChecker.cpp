/*
 * Compares the list of scenes with the stored progression, anew on each call. Current finds the
 * player's place in the list. If his scene isn't in it, the result is the end iterator, which
 * counts as not completed and has no next scene.
 */
#include "Kavo/Features/Saga/Controllers/SagaSceneCompletionChecker.h"

namespace Kavo::Features::Saga {

SagaScenes::const_iterator SagaSceneCompletionChecker::Current() const {
    return std::ranges::find(_saga->Scenes(), _progression->CurrentSceneId(),
                             [](const auto& scene) { return scene->Id; });
}

bool SagaSceneCompletionChecker::IsSceneCompleted(const SagaSceneData& scene) const {
    const auto* progression = _progression->GetSceneProgression(scene.Id);
    // Compares counts, not ids: 3 purchases complete a scene of 3 items, and so do 4. Without the
    // check for an empty list, 0 >= 0 would complete a scene with no items.
    return progression && !scene.Items.empty() && progression->PurchasedItems.size() >= scene.Items.size();
}

bool SagaSceneCompletionChecker::IsCurrentSceneCompleted() const {
    const auto current = Current();
    return current != _saga->Scenes().end() && IsSceneCompleted(**current);
}

bool SagaSceneCompletionChecker::HasCompletedFirstScene() const {
    const auto& scenes = _saga->Scenes();
    const auto current = Current();
    // The check for an empty list has to come before scenes[0]. A player on the second scene
    // passes without a look at his purchases in the first.
    return !scenes.empty() && ((current != scenes.end() && current != scenes.begin()) || IsSceneCompleted(*scenes[0]));
}

bool SagaSceneCompletionChecker::IsAllContentCompleted() const {
    const auto& scenes = _saga->Scenes();
    return !scenes.empty() && scenes.back()->Id == _progression->CurrentSceneId() && IsCurrentSceneCompleted();
}

bool SagaSceneCompletionChecker::IsCurrentSceneRewardClaimed() const {
    const auto* progression = _progression->GetSceneProgression(_progression->CurrentSceneId());
    return progression && progression->IsRewardClaimed;
}

std::optional<std::string> SagaSceneCompletionChecker::GetNextUncompletedSceneId() const {
    const auto current = Current();
    const auto end = _saga->Scenes().end();
    // Goes by position alone: with A, B, C and A as the current scene, this is B, whether or not B
    // is completed. The end iterator must not be advanced, so it is ruled out first.
    return current != end && current + 1 != end ? std::optional((*(current + 1))->Id) : std::nullopt;
}

}  // namespace Kavo::Features::Saga
