/*
 * Runs the card controller in a test room with one card and checks which cells are framed, whether
 * the frames move and what colour they have. A test starts the controller, publishes that the
 * cards are ready, then daubs cells or publishes events and reads the result through Framed. The
 * only pattern is the first row, and three of its five cells start daubed, so a single daub brings
 * the card to one cell from a bingo.
 */
#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Basis/BingoCards/Controllers/EachCardController.h"
#include "Kavo/Bingo/Modules/Plugins/XToGo/XToGoCardController.h"
#include "Kavo/Bingo/Modules/Plugins/XToGo/XToGoModule.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"

namespace Kavo::Bingo::XToGo {

using namespace BingoCards;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Gives each card a single pattern, its first row.
class Rounds final : public Object, public Round::IRoundDataService {
public:
    // The reference is null, so the code under test must get by with the patterns alone.
    const Ref<const Round::StartRoundDataModel>& RoundData() const override { return _none; }
    const std::vector<BingoPattern>& GetBingoPatternsForCard(int) override { return _patterns; }

private:
    Ref<const Round::StartRoundDataModel> _none;
    BingoPatternList _patterns{{{0, 1, 2, 3, 4}, 0}};
};

}  // namespace

class XToGoTests : public testing::Test {
protected:
    // The body of the destructor runs before the members are destroyed, so the card is disposed
    // while the room still exists.
    ~XToGoTests() override { _card->Dispose(); }
    // Changes the cell first and publishes afterwards, so that handlers of the event find the cell
    // already daubed.
    void Daub(int index) {
        const auto& cell = _card->Cells()[static_cast<std::size_t>(index)];
        cell->Daub(DaubSource::Player, true);
        _room.Bus->Publish(Room::CellValidDaubedEvent{cell, DaubSource::Player, 1});
    }
    // The cells that are framed; those that can be daubed have an "!".
    std::vector<std::string> Framed() {
        // Gives the update started by the last event time to put up or hide its frames before they
        // are read.
        _room.Game.Step(0.1);
        std::vector<std::string> cells;
        for (std::size_t i = 0; i < 25; i++) {
            const auto& holder = _card->Cells()[i]->View()->XToGoIndicatorHolder()->Owner();
            for (const auto& frame : holder.AllInChildren<XToGoIndicatorView>(true)) {
                if (frame->IsActive()) {
                    // Reading the still graphic is enough even when the moving one is shown, as
                    // both get the same colour.
                    _colour = holder.Find("_staticIndicator")->Get<Graphic>()->Colour;
                    cells.push_back(std::to_string(i) + (holder.Find("_animatedIndicator")->IsActiveSelf() ? "!" : ""));
                }
            }
        }
        return cells;
    }

    TestRoomScope _room{[](ContainerBuilder& builder) {
        Make<XToGoModule>()->Load(builder);
        XToGoModule::LoadAtBootstrap(builder);
        // The room is built without the cards module, so the checker and the round data that the
        // controller needs are registered here.
        builder.Register<XToGoChecker>(Lifetime::Scoped).As<IXToGoChecker>();
        builder.Register<Rounds>(Lifetime::Scoped).As<Round::IRoundDataService>();
    }};
    const Ref<BingoCard> _card = MakeTestCard(1, 2, {0, 1, 2});
    Colour _colour;  // of the last frame
};

// With cells 0 to 2 daubed, the row still lacks two cells and nothing is framed. Daubing 3 leaves
// only cell 4, whose frame stands still. Cell 4 has the number 5, so calling ball 5 makes the
// frame move, and daubing the cell completes the row and removes it.
TEST_F(XToGoTests, AFrameShowsWhichCellWins) {
    _room.Root->Execute<EachCardController<XToGoCardController>>();
    _room.Bus->Publish(Room::CardsReadyEvent{{_card}});
    EXPECT_THAT(Framed(), IsEmpty());
    Daub(3);
    EXPECT_THAT(Framed(), ElementsAre("4"));
    _room.Bus->Publish(Room::BallCalledEvent{.BallNumber = 5});
    EXPECT_THAT(Framed(), ElementsAre("4!"));
    Daub(4);
    EXPECT_THAT(Framed(), IsEmpty());
}

TEST_F(XToGoTests, ItsColourTellsTheNextBingo) {
    _room.Root->Execute<EachCardController<XToGoCardController>>();
    _room.Bus->Publish(Room::CardsReadyEvent{{_card}});
    Daub(3);
    std::vector<std::string> colours;
    // The last event comes late, so it doesn't change the colour back.
    for (const int bingoCount : {0, 1, 2, 3, 1}) {
        // Counts 0, 1, 2 and 3 select Single, Double, Triple and Multi in turn.
        _room.Bus->Publish(Room::RegularDaubersFadedEvent{1, bingoCount});
        EXPECT_THAT(Framed(), ElementsAre("4"));
        colours.push_back(_colour.Text());
    }
    EXPECT_THAT(colours, ElementsAre("#35A96BFF", "#2A8FDBFF", "#8A5BD6FF", "#EB5039FF", "#EB5039FF"));
    // Ball 5 was never called in this test, so it is the end of the round that makes the frame
    // move.
    _room.Bus->Publish(Room::RoundEndedEvent{});
    EXPECT_THAT(Framed(), ElementsAre("4!"));
    // The card may win two bingos, and these two patterns of one cell each use them up. Cell 7 is
    // outside the row, so its daub only serves to set off another update.
    _card->CompleteBingoPatterns({{{5}, 0}, {{6}, 0}});
    Daub(7);
    EXPECT_THAT(Framed(), IsEmpty()) << "The card has all it can win.";
}

}  // namespace Kavo::Bingo::XToGo
