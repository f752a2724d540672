#pragma once

#include "Kavo/Features/Quest/QuestFeature.h"
#include "Kavo/Features/Quest/Views/IDailyQuestBarView.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::Quest {

// Shows a quest of the chain on a bar, except for its progress.
class QuestBarContent final : public Object {
public:
    QuestBarContent(Ref<IQuestModel> quests, Ref<QuestFeatureConfiguration> configuration,
                    Ref<SkuSystem::IRewardsRegistry> rewards)
        : _quests(std::move(quests)), _configuration(std::move(configuration)), _rewards(std::move(rewards)) {}

    void Show(IDailyQuestBarView& bar, const std::string& questId) const;

private:
    Ref<IQuestModel> _quests;
    Ref<QuestFeatureConfiguration> _configuration;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
};

}  // namespace Kavo::Features::Quest
