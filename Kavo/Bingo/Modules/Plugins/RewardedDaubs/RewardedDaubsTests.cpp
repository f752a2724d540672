/*
 * Runs the module in a test room for several settings, publishes a hundred daubs at once, and
 * compares the amounts granted with those expected. Afterwards it checks that the views have gone
 * back to the pool.
 */
#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Plugins/RewardedDaubs/RewardedDaubsModule.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"

namespace Kavo::Bingo::RewardedDaubs {

using BingoCards::DaubSource;
using testing::IsEmpty;
using testing::SizeIs;

// Each daub pays as many coins as the room's settings say, whoever made it.
TEST(RewardedDaubsTests, DaubsPayWithinTheRange) {
    // The settings are the id, the minimum and the maximum. A reversed range, 4 to 2, pays its
    // minimum; without an id or without a reward nothing is paid.
    struct {
        Features::RoomProgression::RewardedDaubsDataModel Settings;
        std::set<int> Amounts;
    } cases[]{{{{{15430001, 5, 5}}}, {5}},
              {{{{15430001, 1, 3}}}, {1, 2, 3}},
              {{{{15430001, 4, 2}}}, {4}},
              {{{{std::nullopt, 1, 3}}}, {}},
              {{}, {}}};
    for (const auto& [settings, amounts] : cases) {
        TestRoomScope room([](ContainerBuilder& builder) {
            Make<RewardedDaubsModule>()->Load(builder);
            RewardedDaubsModule::LoadAtBootstrap(builder);
        });
        // Incomplete settings are collected too; it is the controller that grants nothing for
        // them.
        EXPECT_TRUE(room.Resolve<RewardedDaubsInfoProvider>()->Collect({.RewardedDaubs = settings}, {}).Collected);
        const auto controller = room.Root->Execute<RewardedDaubsController>();
        // Gives the view's template time to load, since daubs before that bring nothing.
        room.Game.Step(0.1);
        std::vector<Room::InRoundRewardGrantedEvent> rewards;
        const auto granted =
            room.Bus->Subscribe<Room::InRoundRewardGrantedEvent>([&](const auto& event) { rewards.push_back(event); });
        const auto card = BingoCards::MakeTestCard(1, 3);
        // The 25 cells come up four times each, and every time counts. With a hundred draws from
        // three amounts, it is practically certain that each amount turns up.
        for (int daub = 0; daub < 100; daub++) {
            room.Bus->Publish(
                Room::CellValidDaubedEvent{card->Cells()[static_cast<std::size_t>(daub % 25)],
                                           daub % 2 == 0 ? DaubSource::Player : DaubSource::LastChanceCannon, 1});
        }
        std::set<int> seen;
        for (const auto& reward : rewards) {
            EXPECT_EQ(reward.SkuId, SkuId::Coins);
            EXPECT_EQ(reward.Source, Room::InRoundRewardSource::Daubs);
            seen.insert(reward.Amount);
        }
        EXPECT_EQ(seen, amounts);
        EXPECT_THAT(rewards, SizeIs(amounts.empty() ? 0 : 100));
        const auto container = room.Game.World->Find("RewardedDaubs");
        // Two seconds are enough for the clips to end. Released views are inactive, so the search
        // for active ones finds none, and no more than MaxIdleViews remain.
        room.Game.Step(2);
        EXPECT_LE(container->Children().size(), 16u);
        EXPECT_THAT(container->AllInChildren<DaubRewardView>(), IsEmpty());
        card->Dispose();
    }
}

}  // namespace Kavo::Bingo::RewardedDaubs
