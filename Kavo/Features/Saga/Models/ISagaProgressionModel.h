#pragma once

#include "Base/Reactive.h"
#include "Kavo/Features/Saga/Dto/SagaProgressionDto.h"

namespace Kavo::Features::Saga {

namespace SagaRewardUtils {
// The id of the reward for finishing an island, in the rewards registry and among the pending balances.
inline std::string RewardId(const std::string& sceneId) {
    return sceneId + "_rewards";
}
}  // namespace SagaRewardUtils

// Where the player is, and what he has built. The model stores nothing: whoever changes it calls a SagaSaveCommand.
// Main thread only.
class ISagaProgressionModel : public virtual IReactiveModel {
public:
    virtual void Init(SagaProgressionDto progression) = 0;
    virtual const SagaProgressionDto& Progression() const = 0;
    const std::string& CurrentSceneId() const { return Progression().CurrentSceneId; }
    std::string CurrentSceneRewardId() const { return SagaRewardUtils::RewardId(CurrentSceneId()); }
    const std::vector<SagaSceneProgressionDto>& SceneProgressions() const { return Progression().SceneProgressions; }
    // The event id of the active saga configuration; empty without one.
    virtual std::optional<std::string> EventId() const = 0;

    virtual void SetCurrentScene(std::string sceneId) = 0;
    // Changes the island without raising Changed(), for callers that raise another change afterwards.
    virtual void RestoreCurrentScene(std::string sceneId) = 0;

    // Spends the stars, and records the item as bought; free items cost nothing. Returns false, and changes nothing, if
    // there are too few stars. The caller offers only what may be bought, and has SagaSaveCommand::ExecuteWith() store
    // the stars and the item together.
    virtual bool BuyItem(const std::string& itemId, int itemPrice) = 0;

    // Null for an island that the player has not been on. The pointer holds until another record is added or removed.
    virtual SagaSceneProgressionDto* GetSceneProgression(std::string_view sceneId) = 0;
    // Adds a record if there is none, without raising Changed().
    virtual SagaSceneProgressionDto& GetOrAddSceneProgression(const std::string& sceneId) = 0;
    virtual void RemoveSceneProgression(std::string_view sceneId) = 0;
    virtual int CurrentScenePurchasedItemsCount() = 0;
    // Forgets all that the player has done on his island.
    virtual void RestartCurrentScene() = 0;
    virtual void MarkCurrentSceneRewardClaimed() = 0;
};

}  // namespace Kavo::Features::Saga
