#pragma once

#include "Kavo/Core/SkuSystem/SkuId.h"
#include "Kavo/Features/Quest/IQuestModel.h"

namespace Kavo::Features::Lobby::BcsRewardTooltip {

// "Drops: 8 for each bingo", in the player's language.
std::string Format(SkuId skuId, int amount, Quest::QuestObjectiveType questObjective);

}  // namespace Kavo::Features::Lobby::BcsRewardTooltip
