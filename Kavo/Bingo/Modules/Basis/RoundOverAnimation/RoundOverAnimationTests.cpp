#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Basis/RoundOverAnimation/RoundOverAnimationModule.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"

namespace Kavo::Bingo::RoundOverAnimation {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(RoundOverAnimationTests, TheBannerStaysAwayWhenALastChanceFollows) {
    struct {
        const char* Case;
        bool HasCannon;
        std::vector<int> Bingos;  // for each card, which can win one
        bool IsShown;
    } cases[]{
        {"no last chance in this room", false, {0, 1}, true},
        {"a card can still win", true, {0, 1}, false},
        {"all cards are full", true, {1, 1}, true},
        {"there were no cards", true, {}, true},
    };
    for (const auto& [name, hasCannon, bingos, isShown] : cases) {
        SCOPED_TRACE(name);
        TestRoomScope room([](ContainerBuilder& builder) {
            Make<RoundOverAnimationModule>()->Load(builder);
            RoundOverAnimationModule::LoadAtBootstrap(builder);
        });
        Room::RoomModulesDataModel modules;
        if (hasCannon) {
            modules.Cannon.emplace();
        }
        room.Resolve<RoundOverAnimationInfoProvider>()->Collect(modules, {});
        auto phase = room.Resolve<Room::IRoundEndPhase>();
        std::vector<Ref<BingoCards::IBingoCard>> cards;
        for (int count : bingos) {
            auto card = BingoCards::MakeTestCard(static_cast<int>(cards.size()), 1);

            card->Activate();
            for (int i = 0; i < count; i++) {
                card->CompleteBingoPatterns({BingoPattern({i}, 0)});
            }
            cards.push_back(card);
        }
        room.Bus->Publish(Room::CardsReadyEvent{cards});

        auto end = phase->ExecuteAsync({});
        EXPECT_NE(end.IsFinished(), isShown);
        room.Game.Step(0.5);
        EXPECT_EQ(room.Sounds->Played.size(), isShown ? 1u : 0u);
        room.Game.Step(3);
        EXPECT_TRUE(end.IsFinished());
        EXPECT_FALSE(room.Game.World->Find("_roundOverImage"));
    }
}

}  // namespace Kavo::Bingo::RoundOverAnimation
