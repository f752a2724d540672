#pragma once

#include "Kavo/Features/Saga/Models/ISagaModel.h"
#include "Kavo/Features/Saga/Models/ISagaProgressionModel.h"

namespace Kavo::Features::Saga {

// How far the player has got, by both models as they are now. Nothing is finished before they are initialized.
class SagaSceneCompletionChecker final : public Object {
public:
    SagaSceneCompletionChecker(Ref<ISagaModel> saga, Ref<ISagaProgressionModel> progression)
        : _saga(std::move(saga)), _progression(std::move(progression)) {}

    // An island without items never is.
    bool IsSceneCompleted(const SagaSceneData& scene) const;
    bool IsCurrentSceneCompleted() const;
    // Or has left it behind.
    bool HasCompletedFirstScene() const;
    // The last island of the map is finished.
    bool IsAllContentCompleted() const;
    bool IsCurrentSceneRewardClaimed() const;
    // The current island is finished, and there is another one after it.
    bool HasNewAreaAvailable() const { return IsCurrentSceneCompleted() && !IsAllContentCompleted(); }
    // The current island is finished, but the player has yet to be paid for it, or to move on.
    bool IsCeremonyDue() const {
        return IsCurrentSceneCompleted() && (!IsCurrentSceneRewardClaimed() || HasNewAreaAvailable());
    }
    // The one after the current island; empty if there is none.
    std::optional<std::string> GetNextUncompletedSceneId() const;

private:
    SagaScenes::const_iterator Current() const;

    Ref<ISagaModel> _saga;
    Ref<ISagaProgressionModel> _progression;
};

}  // namespace Kavo::Features::Saga
