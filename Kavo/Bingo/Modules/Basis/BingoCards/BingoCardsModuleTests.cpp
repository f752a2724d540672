#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/BingoCardsModule.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/BingoCardsModuleController.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Controllers/BingoCardsLayoutController.h"
#include "Kavo/Bingo/Modules/Core/Room/BingoRoomModule.h"
#include "Kavo/Bingo/Testing/TestRoom.h"
#include "Kavo/Core/Assets/AssetLoader.h"
#include "Kavo/Core/Testing/TestTree.h"
#include "Kavo/Core/UI/SceneInstaller.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Bingo::BingoCards {

namespace {

class CancelledDecorator final : public Object, public IBingoCardDecorator {
public:
    Task<> DecorateAsync(BingoCardList, CancellationToken) override {
        return FailedTask(std::make_exception_ptr(OperationCanceled()));
    }
};

}  // namespace

// Nobody else would end the round, which waits for its cards.
TEST(BingoCardsModuleTests, ARoundWhoseCardsCannotBeBuiltIsLeft) {
    const Annalo::CapturedLog log;
    std::vector<Round::CellDataModel> cells{{.Number = 1}, {.Number = 2}};
    std::vector<Round::CellDataModel> sameNumbers{{.Number = 1}, {.Number = 1}};
    const struct {
        const char* Name;
        std::vector<Round::CardDataModel> Cards;
    } rounds[] = {{"none", {}},
                  {"a card without cells", {{1, cells}, {2, {}}}},
                  {"a card twice", {{1, cells}, {1, cells}}},
                  {"a number twice", {{1, cells}, {2, sameNumbers}}},
                  {"a decorator gives up", {{1, cells}}}};
    for (const auto& round : rounds) {
        TestTree tree([&](ContainerBuilder& builder) {
            auto scene = Instantiate(Assets::Load<Template<>>("Scenes/Root"), nullptr);
            builder.Install(SceneInstaller{*scene});
            builder.Register<EventBus>(Lifetime::Singleton).As<IEventBus>();
            builder.Register<AssetLoader>(Lifetime::Scoped).As<IAssetLoader>();
            auto room = Make<Room::TestRoom>();
            room->Cards = room->Panel = &scene->Find("ScreensContainer")->OwnTransform();
            builder.RegisterInstance(room).As<Room::IRoomLayoutView>();
            builder.Register<Room::ResourceLocator>(Lifetime::Singleton).As<Room::IResourceLocator>();
            builder.Register<Room::FallbackPathResolver>(Lifetime::Singleton).As<Room::IFallbackPathResolver>();
            builder.Register<CancelledDecorator>(Lifetime::Singleton).As<IBingoCardDecorator>();
            Room::BingoRoomModule::LoadAtBootstrap(builder);
            Make<BingoCardsModule>()->Load(builder);
            BingoCardsModule::LoadAtBootstrap(builder);
        });
        tree.Root->Execute<BingoCardsModuleController>();
        auto bus = tree.Resolve<Room::IBingoRoomEventBus>();
        auto ready = bus->Subscribe<Room::CardsReadyEvent>([](const auto&) { ADD_FAILURE(); });
        auto exit = tree.Resolve<Room::IRoundExitService>()->WaitForExitAsync({});
        Round::StartRoundDataModel data{.Cards = round.Cards};
        bus->Publish(Room::RoundDataLoadedEvent{std::make_shared<const Round::StartRoundDataModel>(data)});
        tree.Game.Step(0.5);
        EXPECT_TRUE(exit.IsFinished()) << round.Name;
        EXPECT_EQ(tree.Resolve<Room::IRoundExitService>()->Reason(), Room::RoundExitReason::Error) << round.Name;
    }
}

}  // namespace Kavo::Bingo::BingoCards
