/*
 * Fills a bar with a quest's rewards and its first target.
 */
#include "Kavo/Features/Quest/QuestBarContent.h"

namespace Kavo::Features::Quest {

void QuestBarContent::Show(IDailyQuestBarView& bar, const std::string& questId) const {
    bar.ShowRewards(_rewards->GetRewardContent(questId).Skus);
    const auto active = _quests->ActiveQuest();
    // The active quest's own target goes first, since a restored one may differ from the
    // configuration.
    if (active && active->QuestId == questId) {
        bar.ShowObjective(active->TargetsProgress.front().Target);
    } else if (const auto* quest = _configuration->FindQuest(_quests->EventId(), questId)) {
        bar.ShowObjective(*quest->Targets.front());
    }
}

}  // namespace Kavo::Features::Quest
