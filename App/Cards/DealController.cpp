/*
 * Runs one deal from the container to the last ball. `Install` places the table's transforms in a
 * test room and registers the room and cards modules; `OnStart` listens for bingos before the flow
 * can cause any. `FlowAsync` then loads assets and sounds, starts the modules, publishes the
 * round, waits for the cards, puts a modifier on each, shows them and calls the balls. The parts
 * talk through the room's event bus, so the order of publishing and waiting matters.
 */
#include "App/Cards/DealController.h"

#include "App/Cards/CardsStandIns.h"
#include "Engine/Animation/Tween.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/BingoCardsModule.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Layout/IBingoCardsLayoutView.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Modifiers/ModifierApplier.h"
#include "Kavo/Bingo/Modules/Core/Room/Assets/FallbackPathResolver.h"
#include "Kavo/Bingo/Modules/Core/Room/Assets/RoomAssetPreloader.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/IBingoRoomAudioPlayer.h"
#include "Kavo/Bingo/Modules/Core/Room/BingoRoomModule.h"
#include "Kavo/Bingo/Testing/TestRoom.h"

namespace App {

using namespace Bingo;

static const ClassLogger Log("DealController");

static constexpr double SecondsPerBall = 2;

void DealController::Install(ContainerBuilder& builder) {
    auto room = Make<Room::TestRoom>();
    room->Cards = Args().Table->Cards();
    room->Panel = Args().Table->BottomPanel();
    room->ChestOrigin = Args().Table->Chest();
    builder.RegisterInstance(room).As<Room::IRoomLayoutView>();
    builder.Install<CardsStandInsInstaller>();
    builder.Register<Room::ResourceLocator>(Lifetime::Scoped).As<Room::IResourceLocator>();
    builder.Register<Room::FallbackPathResolver>(Lifetime::Scoped).As<Room::IFallbackPathResolver>();
    Room::BingoRoomModule::LoadAtBootstrap(builder);
    Make<BingoCards::BingoCardsModule>()->Load(builder);
    BingoCards::BingoCardsModule::LoadAtBootstrap(builder);
}

void DealController::OnStart() {
    ScopedControllerWithResultBase::OnStart();
    _bingoRequested = Scope()->Resolve<Room::IBingoRoomEventBus>()->Subscribe<Room::BingoRequestedEvent>(
        this, &DealController::OnBingoRequested);
    Args().Table->ShowClaims(0);
}

void DealController::OnStop() {
    _bingoRequested.Reset();
    // The table may be gone already when the scene is torn down, so the handle is checked first.
    if (const auto& table = Args().Table) {
        table->HideBall();
    }
    ScopedControllerWithResultBase::OnStop();
}

Task<> DealController::FlowAsync(CancellationToken token) {
    auto bus = Scope()->Resolve<Room::IBingoRoomEventBus>();
    auto modules = Scope()->Resolve<Room::IModulesCollector>()->Collect(
        *Assets::Load<Room::RoomModulesDataModel>("Configs/Rooms/room_1"), Room::ModuleUpdateSource::CitySelect);
    co_await Scope()->Resolve<Room::IRoomAssetPreloader>()->PreloadAssetsAsync(token);
    co_await Scope()->Resolve<Room::IBingoRoomAudioPlayer>()->PreloadAsync(token);
    token.ThrowIfCancelled();
    // Not awaited: the flow has to go on and publish the round data while the modules start.
    Forget(ExecuteAndWaitResultAsync<Room::ModulesStartController>(std::move(modules), token), Log, token);

    // A copy, so that cutting the list of cards below leaves the loaded model whole for later
    // deals.
    auto round = std::make_shared<Round::StartRoundDataModel>(
        *Assets::Load<Round::StartRoundDataModel>("Configs/Rooms/room_1/first/round_1"));
    // Never grows the list: if four cards are asked for and the round has two, two are dealt and
    // no empty ones are added.
    round->Cards.resize(std::min(round->Cards.size(), Args().CardCount));
    // The waiting begins before the event below is published. Otherwise cards that are ready at
    // once would be missed and the flow would wait for them in vain.
    auto ready = WaitForNext<Room::CardsReadyEvent>(*bus, nullptr, token);
    bus->Publish(Room::RoundDataLoadedEvent{round});
    auto cards = (co_await std::move(ready)).Cards;
    co_await PutModifiersAsync(cards, token);
    token.ThrowIfCancelled();
    co_await Scope()->Resolve<BingoCards::CardsAnimatorProvider>()->Animator->ShowAsync(true, token);
    bus->Publish(Room::RoundStartedEvent{static_cast<float>(FrameClockOfProcess().Scaled())});
    co_await CallBallsAsync(round, token);
}

Task<> DealController::PutModifiersAsync(BingoCards::BingoCardList cards, CancellationToken token) {
    using BingoCards::ModifierType;
    // Pairs of cell index and modifier, one for each card in order: the first card gets a bomb on
    // cell 16. There are four entries, so a deal must not have more than four cards.
    static constexpr std::array<std::pair<int, ModifierType>, 4> Modifiers{{{16, ModifierType::Bomb},
                                                                            {10, ModifierType::Candy},
                                                                            {3, ModifierType::Gacha},
                                                                            {22, ModifierType::InstantBingo}}};
    auto applier = Scope()->Resolve<BingoCards::IModifierApplier>();
    for (std::size_t i = 0; i < cards.size(); i++) {
        const auto& [index, type] = Modifiers[i];
        auto modifier = std::make_shared<BingoCards::CellModifierModel>(BingoCards::CellModifierModel{index, type, -1});
        co_await applier->ApplyAsync(cards[i], std::move(modifier), {}, token);
    }
}

Task<> DealController::CallBallsAsync(Ref<const Round::StartRoundDataModel> round, CancellationToken token) {
    auto bus = Scope()->Resolve<Room::IBingoRoomEventBus>();
    auto audio = Scope()->Resolve<Room::IBingoRoomAudioPlayer>();
    int index = 0;
    for (int number : round->Balls.Sequence) {
        Args().Table->ShowBall(number);
        audio->PlayBallNumberSound(number);
        // The index counts from zero, so a round that begins with 7 and 65 publishes {7, 0} and
        // {65, 1}. The delay also follows the last ball, before the flow ends.
        bus->Publish(Room::BallCalledEvent{number, index++});
        co_await Delay(SecondsPerBall, token);
    }
}

void DealController::OnBingoRequested(const Room::BingoRequestedEvent& event) {
    // One event can carry several bingos: after one with two and one with one, the table shows 3.
    _claims += event.BingoCount;
    Args().Table->ShowClaims(_claims);
}

}  // namespace App
