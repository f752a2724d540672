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

// One row.
class Rounds final : public Object, public Round::IRoundDataService {
public:
    const Ref<const Round::StartRoundDataModel>& RoundData() const override { return _none; }
    const std::vector<BingoPattern>& GetBingoPatternsForCard(int) override { return _patterns; }

private:
    Ref<const Round::StartRoundDataModel> _none;
    BingoPatternList _patterns{{{0, 1, 2, 3, 4}, 0}};
};

}  // namespace

TEST(XToGoTests, AFrameShowsWhichCellWins) {
    TestRoomScope room([](ContainerBuilder& builder) {
        Make<XToGoModule>()->Load(builder);
        XToGoModule::LoadAtBootstrap(builder);
        builder.Register<XToGoChecker>(Lifetime::Scoped).As<IXToGoChecker>();
        builder.Register<Rounds>(Lifetime::Scoped).As<Round::IRoundDataService>();
    });
    const auto card = MakeTestCard(1, 2, {0, 1, 2});
    room.Root->Execute<EachCardController<XToGoCardController>>();
    room.Bus->Publish(Room::CardsReadyEvent{{card}});
    // The cells that are framed; those that can be daubed have an "!".
    const auto framed = [&] {
        room.Game.Step(0.1);
        std::vector<std::string> cells;
        for (std::size_t i = 0; i < 25; i++) {
            const auto& holder = card->Cells()[i]->View()->XToGoIndicatorHolder()->Owner();
            for (const auto& frame : holder.AllInChildren<XToGoIndicatorView>(true)) {
                if (frame->IsActive()) {
                    cells.push_back(std::to_string(i) + (holder.Find("_animatedIndicator")->IsActiveSelf() ? "!" : ""));
                }
            }
        }
        return cells;
    };
    const auto daub = [&](int index) {
        const auto& cell = card->Cells()[static_cast<std::size_t>(index)];
        cell->Daub(DaubSource::Player, true);
        room.Bus->Publish(Room::CellValidDaubedEvent{cell, DaubSource::Player, 1});
    };
    EXPECT_THAT(framed(), IsEmpty());
    daub(3);
    EXPECT_THAT(framed(), ElementsAre("4"));
    room.Bus->Publish(Room::BallCalledEvent{.BallNumber = 5});
    EXPECT_THAT(framed(), ElementsAre("4!"));
    daub(4);
    EXPECT_THAT(framed(), IsEmpty());
    card->Dispose();
}

}  // namespace Kavo::Bingo::XToGo
