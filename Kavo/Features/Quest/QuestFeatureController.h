/*
 * Ties the quest service to the player's eligibility: losing it suspends the service, and stopping
 * the controller stops it.
 */
#pragma once

#include "Kavo/Features/Quest/QuestService.h"
#include "Kavo/Features/SkuSystem/SkuRegistry.h"

namespace Kavo::Features::Quest {

// Runs the quests while the player may have them.
class QuestFeatureController final : public ControllerWithResultBase<> {
public:
    QuestFeatureController(Ref<QuestEligibilityTracker> eligibility, Ref<IQuestService> quests,
                           Ref<SkuSystem::SkuRegistry> skus)
        : _eligibility(std::move(eligibility)), _quests(std::move(quests)), _skus(std::move(skus)) {}

private:
    void OnStart() override;
    void OnStop() override;
    void Evaluate();

    Ref<QuestEligibilityTracker> _eligibility;
    Ref<IQuestService> _quests;
    Ref<SkuSystem::SkuRegistry> _skus;
    // Stays set through a suspension, since the registration isn't undone then.
    bool _isTokenRegistered = false;
};

}  // namespace Kavo::Features::Quest
