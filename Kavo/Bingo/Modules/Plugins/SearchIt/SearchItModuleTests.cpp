/*
 * Tests SearchIt in a room scope with the module's real registrations. The rounds are announced
 * over the room's event bus. One test covers the patterns and the rejected rounds, the other plays
 * a card from its first daub to its clearing.
 */
#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Basis/BingoCards/Controllers/EachCardController.h"
#include "Kavo/Bingo/Modules/Plugins/SearchIt/SearchItCardController.h"
#include "Kavo/Bingo/Modules/Plugins/SearchIt/SearchItModule.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::SearchIt {

using namespace BingoCards;
using testing::ElementsAre;

class SearchItModuleTests : public testing::Test {
protected:
    // The round has only card 1, so only the first list of items is assigned to a card.
    void Load(int targetAmount, std::vector<ItemList> items) {
        Round::StartRoundDataModel round{.SearchIt = Round::SearchItDataModel{targetAmount, std::move(items)}};
        round.Cards.push_back({.CardId = 1});
        _room.Bus->Publish(Room::RoundDataLoadedEvent{std::make_shared<const Round::StartRoundDataModel>(round)});
    }

    TestRoomScope _room{[](ContainerBuilder& builder) {
        Make<SearchItModule>()->Load(builder);
        SearchItModule::LoadAtBootstrap(builder);
        builder.Register<PreBingoTaskAwaiter>(Lifetime::Scoped).As<IPreBingoTaskAwaiter>();
    }};
    // Declared after _room, because members are initialized in the order of their declaration and
    // this one is resolved from it.
    const Ref<SearchItRoundConfigService> _config = _room.Resolve<SearchItRoundConfigService>();
};

TEST_F(SearchItModuleTests, AnyThingsOfTheRightNumberMakeABingo) {
    Load(2, {{{{3, 1}, "Shell"}, {{7}, "Crab"}, {{9, 1}, "Fish"}}});
    const auto patterns = _room.Resolve<IBingoPatternProvider>()->GetPatterns({1, 2});
    // Two of three things make three pairs. Shell and Fish share cell 1, which therefore stands in
    // their pattern twice.
    EXPECT_THAT(patterns.at(1),
                ElementsAre(BingoPattern({1, 3, 7}, 0), BingoPattern({1, 1, 3, 9}, 0), BingoPattern({1, 7, 9}, 0)));
    // Card 2 isn't part of the round, but still gets an entry, an empty one.
    EXPECT_TRUE(patterns.at(2).empty());
    EXPECT_NO_THROW(_config->Check({1}));
    EXPECT_THROW(_config->Check({1, 2}), ArgumentError);
    const auto empty = MakeTestCard(2, 1);
    EXPECT_EQ(_room.Resolve<IBingoCardDecorator>()->DecorateAsync({empty}, {}).Status(), TaskStatus::Failed);
    empty->Dispose();
    // 0 is below the least target of 1, and 4 is more than the three things on the card.
    for (const int tooMuch : {0, 4}) {
        Load(tooMuch, {{{{3}, "Shell"}, {{7}, "Crab"}, {{9}, "Fish"}}});
        EXPECT_THROW(_config->Check({1}), ArgumentError);
    }
    // No cell at all, a negative index, and 25, the first index past the last cell 24.
    for (const auto& nowhere : std::vector<std::vector<int>>{{}, {7, -1}, {25}}) {
        Load(1, {{{{3}, "Shell"}, {nowhere, "Crab"}}});
        EXPECT_THROW(_config->Check({1}), ArgumentError);
    }
}

TEST_F(SearchItModuleTests, ThingsShowThemselvesAndAreFound) {
    const Annalo::CapturedLog log;
    Load(2, {{{{0, 1}, "Shell"}, {{7}, "Crab"}, {{12}, "Submarine"}, {{20, 21}, "Fish"}}});
    const auto card = MakeTestCard(1, 1);
    _room.Root->Execute<EachCardController<SearchItCardController>>();
    _room.Bus->Publish(Room::CardsReadyEvent{{card}});
    _room.Game.Step(0.5);
    const auto things = card->View()->Layout()->AnimationContainer()->Owner().AllInChildren<SearchItItemView>(true);
    ASSERT_EQ(things.size(), 3u) << "Nobody has a submarine.";
    const auto seen = [&] {
        return std::ranges::count_if(things, [](const auto& thing) { return thing->Owner().IsActiveSelf(); });
    };
    const auto daub = [&](int cellIndex) {
        const auto& cell = card->Cells()[static_cast<std::size_t>(cellIndex)];
        cell->Daub(DaubSource::Player, true);
        _room.Bus->Publish(Room::CellValidDaubedEvent{cell, DaubSource::Player, 1});
    };
    EXPECT_EQ(seen(), 0);
    // One of Shell's two cells is enough to show it, but not to find it.
    daub(0);
    EXPECT_EQ(seen(), 1);
    daub(1);
    // By now Shell has both its cells and Crab its only one, so two things are found and their
    // reveals are under way.
    daub(7);
    auto batch = _room.Resolve<IPreBingoTaskAwaiter>()->TakeBatch(1);
    const auto shown = batch.WaitAsync();
    EXPECT_FALSE(shown.IsFinished());
    // Longer than the 0.7 s of a reveal.
    _room.Game.Step(1);
    EXPECT_TRUE(shown.IsFinished());
    EXPECT_EQ(seen(), 0);
    // Half of Fish: it is visible, but not found, so it is still there to be hidden when the card
    // is cleared.
    daub(20);
    _room.Bus->Publish(Room::CardClearingEvent{2});
    // Twice the 0.1 s of a fade, so Fish would be gone if the event of card 2 had reached it.
    _room.Game.Step(0.2);
    EXPECT_EQ(seen(), 1);
    _room.Bus->Publish(Room::CardClearingEvent{1});
    _room.Game.Step(0.2);
    EXPECT_EQ(seen(), 0);
    card->Dispose();
}

}  // namespace Kavo::Bingo::SearchIt
