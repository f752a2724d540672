/*
 * Feeds rounds that can't be built to the module's controller and expects each to end with an exit
 * for an error. Each case gets a room of its own, so no state passes from one to the next. The
 * listeners are in place before the round's data is published, and the game is stepped before the
 * outcome is read.
 */
#include <gmock/gmock.h>

#include "Kavo/Bingo/Modules/Basis/BingoCards/BingoCardsModule.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/BingoCardsModuleController.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Controllers/BingoCardsLayoutController.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::BingoCards {

namespace {

// Fails with a cancellation and not with an ordinary error; the round must be left just the same.
class CancelledDecorator final : public Object, public IBingoCardDecorator {
public:
    Task<> DecorateAsync(BingoCardList, CancellationToken) override {
        return FailedTask(std::make_exception_ptr(OperationCanceled()));
    }
};

}  // namespace

// The round waits for its cards, so nobody else would end it.
TEST(BingoCardsModuleTests, ARoundWhoseCardsCannotBeBuiltIsLeft) {
    const Annalo::CapturedLog log;
    std::vector<Round::CellDataModel> cells{{.Number = 1}, {.Number = 2}};
    // Passes the controller's own check, which looks only at ids and missing cells. The second 1
    // is refused when the card itself is created.
    std::vector<Round::CellDataModel> sameNumbers{{.Number = 1}, {.Number = 1}};
    const struct {
        const char* Name;
        std::vector<Round::CardDataModel> Cards;
    } rounds[] = {{"none", {}},
                  {"a card without cells", {{1, cells}, {2, {}}}},
                  {"a card twice", {{1, cells}, {1, cells}}},
                  {"a number twice", {{1, cells}, {2, sameNumbers}}},
                  {"a decorator gives up", {{1, cells}}}};
    for (const auto& [name, cards] : rounds) {
        TestRoomScope room([](ContainerBuilder& builder) {
            builder.Register<CancelledDecorator>(Lifetime::Singleton).As<IBingoCardDecorator>();
            Make<BingoCardsModule>()->Load(builder);
            BingoCardsModule::LoadAtBootstrap(builder);
        });
        room.Root->Execute<BingoCardsModuleController>();
        // None of these rounds may announce its cards as ready.
        auto ready = room.Bus->Subscribe<Room::CardsReadyEvent>([](const auto&) { ADD_FAILURE(); });
        auto exit = room.Resolve<Room::IRoundExitService>()->WaitForExitAsync({});
        Round::StartRoundDataModel data{.Cards = cards};
        room.Bus->Publish(Room::RoundDataLoadedEvent{std::make_shared<const Round::StartRoundDataModel>(data)});
        room.Game.Step(0.5);
        EXPECT_TRUE(exit.IsFinished()) << name;
        EXPECT_EQ(room.Resolve<Room::IRoundExitService>()->Reason(), Room::RoundExitReason::Error) << name;
    }
}

}  // namespace Kavo::Bingo::BingoCards
