/*
 * Checks two calculations: what a round pays in a given mode, worked out from base rewards,
 * registered SKUs, quests and feature providers, and which bingo pattern a room's modules amount
 * to. The first test asks the same BcsModeRewards object twice and changes the quest and the mode
 * in between, so its steps build on each other. The second runs a table of rooms through the
 * resolver.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/Lobby/RoomSelect/BcsModeRewards.h"
#include "Kavo/Features/Lobby/RoomSelect/BcsRewardTooltip.h"
#include "Kavo/Features/Quest/QuestModel.h"
#include "Kavo/Features/Room/RoomBingoPatternResolver.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"

namespace Kavo::Features::Lobby {

using testing::ElementsAre;
using testing::Pair;

namespace {

// Multiplies only in the mode with id 2, so the same provider adds nothing to the first
// expectation and 7 * 3 = 21 tokens to the second.
class Leagues final : public Object, public Room::IRoundRewardsProvider {
public:
    std::vector<SkuItemDataModel> GetRewards() override { return {SkuExtensions::Create(SkuId::LeaguesToken, 7)}; }
    OrderedMap<SkuId, int> GetMultipliers(int roundModeId) override {
        return roundModeId == 2 ? OrderedMap<SkuId, int>{{SkuId::LeaguesToken, 3}} : OrderedMap<SkuId, int>();
    }
};

}  // namespace

TEST(BcsModeRewardsTests, ARoundPaysWhatRoomModeAndFeaturesSay) {
    const auto rooms = Make<Room::TestRoomConfigs>();
    rooms->Config->Bcs.BaseRoundCompletionRewards = {SkuExtensions::Create(SkuId::Coins, 100),
                                                     SkuExtensions::Create(SkuId::Stars, 4)};
    const auto skus = Make<SkuSystem::SkuRegistry>();
    std::vector<Subscription> owners;
    // PuzzlesToken isn't registered, so its multiplier of 2 in the mode below yields no reward.
    // The subscriptions go into a vector that outlives the loop and holds them until the test
    // ends.
    for (const auto skuId : {SkuId::Coins, SkuId::RoomTarget, SkuId::QuestToken}) {
        owners.push_back(skus->RegisterSku(skuId, "test"));
    }
    const auto quests = Make<Quest::QuestModel>();
    const auto rewards =
        Make<BcsModeRewards>(rooms, skus, quests, std::vector<Ref<Room::IRoundRewardsProvider>>{Make<Leagues>()});
    RoundModes::RoundModeData mode{
        .Id = 1,
        .RewardsMultipliers = {
            {SkuId::QuestToken, 5}, {SkuId::RoomTarget, 2}, {SkuId::PuzzlesToken, 2}, {SkuId::Coins, 3}}};
    // Coins give 100 * 3 = 300. RoomTarget has no base amount, so its multiplier 2 is the result
    // itself. QuestToken is registered but left out, because no quest has been set up yet.
    EXPECT_THAT(rewards->Of(1, mode), ElementsAre(Pair(SkuId::RoomTarget, 2), Pair(SkuId::Coins, 300)));

    quests->Init({.TargetsProgress = {{{.TargetType = DailyQuestsTargetType::Daub, .PointPerAction = 2}}}});
    mode.Id = 2;
    // The quest gives 2 points per action, so QuestToken now pays 5 * 2 = 10. ElementsAre fixes
    // the order, too: the mode's own rewards first, then the provider's.
    EXPECT_THAT(rewards->Of(1, mode), ElementsAre(Pair(SkuId::QuestToken, 10), Pair(SkuId::RoomTarget, 2),
                                                  Pair(SkuId::Coins, 300), Pair(SkuId::LeaguesToken, 21)));
    EXPECT_EQ(BcsRewardTooltip::Format(SkuId::QuestToken, 10, rewards->QuestObjective()),
              "Quest points: 10 for each number");
}

TEST(RoomBingoPatternTests, TheMechanicTellsMoreThanThePattern) {
    using RoomProgression::BingoPatternDtoType;
    using RoomProgression::PathDtoMechanicType;
    using Type = Room::BingoPatternType;
    // The rows show what outranks what: a path mechanic beats SearchIt, SearchIt beats a bingo
    // limit above 1, and that limit beats the Row pattern. The Path pattern wins over SearchIt
    // even without a mechanic.
    const struct {
        std::optional<BingoPatternDtoType> Pattern;
        int MaxBingos;
        std::optional<PathDtoMechanicType> Path;
        bool IsSearchIt;
        Type Expected;
    } cases[] = {
        {std::nullopt, 1, std::nullopt, false, Type::Classic},
        {BingoPatternDtoType::Custom, 1, std::nullopt, false, Type::Classic},
        {BingoPatternDtoType::Row, 1, std::nullopt, false, Type::Row},
        {BingoPatternDtoType::Row, 2, std::nullopt, false, Type::MultiBingo},
        {BingoPatternDtoType::Row, 2, std::nullopt, true, Type::SearchIt},
        {BingoPatternDtoType::Row, 2, PathDtoMechanicType::OneToX, true, Type::PathOneToX},
        {BingoPatternDtoType::Path, 1, std::nullopt, true, Type::PathColumn},
    };
    for (const auto& one : cases) {
        RoomProgression::RoomDataModel room;
        room.Modules.Cards = {.MaxBingoOnCard = one.MaxBingos, .BingoPattern = {{.Type = one.Pattern}}};
        if (one.Path) {
            room.Modules.Path = {*one.Path};
        }
        if (one.IsSearchIt) {
            room.Modules.SearchIt.emplace();
        }
        EXPECT_EQ(Room::RoomBingoPatternResolver::Resolve(room), one.Expected);
    }
}

}  // namespace Kavo::Features::Lobby
