#pragma once

#include "Kavo/Features/Saga/Models/ISagaModel.h"
#include "Kavo/Features/Saga/Models/ISagaProgressionModel.h"

namespace Kavo::Features::Saga {

// Tells how far the player has got on the islands, by ISagaModel and ISagaProgressionModel as they are now. Before both
// are initialized, nothing counts as finished.
class SagaSceneCompletionChecker final : public Object {
public:
    SagaSceneCompletionChecker(Ref<ISagaModel> saga, Ref<ISagaProgressionModel> progression)
        : _saga(std::move(saga)), _progression(std::move(progression)) {}

    // An island without items is never completed.
    bool IsSceneCompleted(const SagaSceneData& scene) const;
    bool IsCurrentSceneCompleted() const;
    // Whether the first island is finished, or the player has moved on from it.
    bool HasCompletedFirstScene() const;
    // Whether the player is on the last island of the map, and it is finished.
    bool IsAllContentCompleted() const;
    bool IsCurrentSceneRewardClaimed() const;
    // The current island is finished, and there is another one after it.
    bool HasNewAreaAvailable() const { return IsCurrentSceneCompleted() && !IsAllContentCompleted(); }
    // The current island is finished, but the player has yet to be paid for it, or to move on.
    bool IsCeremonyDue() const {
        return IsCurrentSceneCompleted() && (!IsCurrentSceneRewardClaimed() || HasNewAreaAvailable());
    }
    // The id of the island after the current one; empty if there is none.
    std::optional<std::string> GetNextUncompletedSceneId() const;

private:
    SagaScenes::const_iterator Current() const;

    Ref<ISagaModel> _saga;
    Ref<ISagaProgressionModel> _progression;
};

}  // namespace Kavo::Features::Saga
