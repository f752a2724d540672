#pragma once

#include "Base/Reactive.h"
#include "Kavo/Features/Saga/Dto/SagaProgressionDto.h"

namespace Kavo::Features::Saga {

namespace SagaRewardUtils {
// What an island pays when it is finished, in the rewards registry and among what is pending.
inline std::string RewardId(const std::string& sceneId) {
    return sceneId + "_rewards";
}
}  // namespace SagaRewardUtils

// Where the player is, and what he has built. It keeps nothing beyond the app: changes are stored by a SagaSaveCommand.
// Main thread only.
class ISagaProgressionModel : public virtual IReactiveModel {
public:
    virtual void Init(SagaProgressionDto progression) = 0;
    virtual const SagaProgressionDto& Progression() const = 0;
    const std::string& CurrentSceneId() const { return Progression().CurrentSceneId; }
    std::string CurrentSceneRewardId() const { return SagaRewardUtils::RewardId(CurrentSceneId()); }
    const std::vector<SagaSceneProgressionDto>& SceneProgressions() const { return Progression().SceneProgressions; }
    // Of the saga's configuration that is active; empty without one.
    virtual std::optional<std::string> EventId() const = 0;

    virtual void SetCurrentScene(std::string sceneId) = 0;
    // Without a word, when a change follows that tells of it.
    virtual void RestoreCurrentScene(std::string sceneId) = 0;

    // Pays, and records what was paid for; free things cost nothing. False, and nothing changed, if the stars don't
    // suffice. Whoever calls offers only what may be bought, and stores both together: SagaSaveCommand::ExecuteWith.
    virtual bool BuyItem(const std::string& itemId, int itemPrice) = 0;

    // Null for an island that the player has not been on. Good until another record comes or goes.
    virtual SagaSceneProgressionDto* GetSceneProgression(std::string_view sceneId) = 0;
    // A new one if there is none, without a word.
    virtual SagaSceneProgressionDto& GetOrAddSceneProgression(const std::string& sceneId) = 0;
    virtual void RemoveSceneProgression(std::string_view sceneId) = 0;
    virtual int CurrentScenePurchasedItemsCount() = 0;
    // As if the player had just arrived.
    virtual void RestartCurrentScene() = 0;
    virtual void MarkCurrentSceneRewardClaimed() = 0;
};

}  // namespace Kavo::Features::Saga
