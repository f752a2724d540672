#pragma once

#include "Kavo/Features/Quest/IQuestModel.h"
#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoundRewardsProvider.h"
#include "Kavo/Features/SkuSystem/SkuRegistry.h"

namespace Kavo::Features::Lobby {

// What a round of a room pays in one of its modes, as far as that is known before.
class BcsModeRewards final : public Object {
public:
    BcsModeRewards(Ref<Room::IRoomConfigsService> rooms, Ref<SkuSystem::SkuRegistry> skus,
                   Optional<Quest::IQuestModel> quests, std::vector<Ref<Room::IRoundRewardsProvider>> providers)
        : _rooms(std::move(rooms)),
          _skus(std::move(skus)),
          _quests(std::move(quests)),
          _providers(std::move(providers)) {}

    // In the order of the room's configuration; what features add comes last.
    OrderedMap<SkuId, int> Of(int roomNumber, const RoundModes::RoundModeData& mode) const;
    // What the player has to do for the tokens of the daily quest.
    Quest::QuestObjectiveType QuestObjective() const;

private:
    // Null without a quest.
    Ref<const Quest::QuestTargetProgress> QuestTarget() const;

    Ref<Room::IRoomConfigsService> _rooms;
    Ref<SkuSystem::SkuRegistry> _skus;
    Optional<Quest::IQuestModel> _quests;
    std::vector<Ref<Room::IRoundRewardsProvider>> _providers;
};

}  // namespace Kavo::Features::Lobby
