#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Basis/RoundOverAnimation/RoundOverAnimationModule.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"

namespace Kavo::Bingo::RoundOverAnimation {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(RoundOverAnimationTests, WhatFollowsTheRoundDecidesOnTheBannerAndItsShade) {
    struct {
        const char* Case;
        bool HasCannon;
        std::vector<int> Bingos;  // for each card, which can win one
        bool IsShown;
        bool HasHighlights = false;
        bool IsShadeKept = false;
    } cases[]{
        {"no last chance in this room", false, {0, 1}, true},
        {"a card can still win", true, {0, 1}, false},
        {"all cards are full", true, {1, 1}, true},
        {"there were no cards", true, {}, true},
        {"the stars of the round follow", true, {1, 1}, true, true, true},
        {"nothing was won", false, {0, 0}, true, true, false},
    };
    for (const auto& [name, hasCannon, bingos, isShown, hasHighlights, isShadeKept] : cases) {
        SCOPED_TRACE(name);
        TestRoomScope room([](ContainerBuilder& builder) {
            Make<RoundOverAnimationModule>()->Load(builder);
            RoundOverAnimationModule::LoadAtBootstrap(builder);
        });
        Room::RoomModulesDataModel modules;
        if (hasCannon) {
            modules.Cannon.emplace();
        }
        if (hasHighlights) {
            modules.RoundHighlights.emplace();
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
        const auto banner = room.Game.World->Find("_roundOverImage");
        EXPECT_EQ(static_cast<bool>(banner), isShadeKept);
        if (banner) {
            EXPECT_GT(banner->Get<RectTransform>()->AnchoredPosition().X, 1000) << "Only its shade is seen.";
            phase.reset();
            EXPECT_FALSE(room.Game.World->Find("_overlay"));
        }
    }
}

}  // namespace Kavo::Bingo::RoundOverAnimation
