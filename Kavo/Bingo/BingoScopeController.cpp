/*
 * Prepares one visit to a bingo room and runs it. Install fills the visit's own scope with the
 * services that a round shares. FlowAsync then copies the navigation arguments into one of them
 * and starts BingoGameController, with which the visit ends.
 */
#include "Kavo/Bingo/BingoScopeController.h"

#include "Kavo/Bingo/BingoGameController.h"
#include "Kavo/Bingo/Common/Utils/BingoFlyingObjectsAnimator.h"
#include "Kavo/Bingo/Modules/Core/Room/Assets/FallbackPathResolver.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/RoundProcessingClient.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/StartRoundService.h"
#include "Kavo/Core/Scopes/ScopeTags.h"
#include "Kavo/Features/Room/RoundResultsService.h"

namespace Kavo::Bingo {

void BingoScopeController::Install(ContainerBuilder& builder) {
    RegisterMainScopeTag(builder, "bingo_game");
    // Has to be a singleton: FlowAsync fills this one instance, and whoever resolves it later
    // reads the same values.
    builder.Register<Round::RoundStartDataService>(Lifetime::Singleton);
    builder.Register<Round::RoundProcessingClient>(Lifetime::Singleton).As<Round::IRoundProcessingClient>();
    builder.Register<Room::ResourceLocator>(Lifetime::Singleton).As<Room::IResourceLocator>();
    builder.Register<Room::FallbackPathResolver>(Lifetime::Singleton).As<Room::IFallbackPathResolver>();
    builder.Register<Features::Room::RoundResultsService>(Lifetime::Singleton)
        .As<Features::Room::IRoundResultsService>();
    // Scoped, because the animator's pools have to end with the visit to the room.
    builder.Register<BingoFlyingObjectsAnimator>(Lifetime::Scoped).As<IBingoFlyingObjectsAnimator>();
}

Task<> BingoScopeController::FlowAsync(CancellationToken token) {
    // Comes before the game controller starts, because that one asks the same service for the
    // round's room.
    UntilStopped(Scope()->Resolve<Features::Room::IRoomProgressService>()->HoldRoundRoom());
    // Also has to come first, since the game controller chooses its background by the selected
    // mode.
    Scope()->Resolve<Features::RoundModes::IRoundModesService>()->ApplySelectedMode(Args().ModeIndex);
    // Filled before the wait below, which lasts as long as the game does.
    auto start = Scope()->Resolve<Round::RoundStartDataService>();
    start->CardCount = Args().CardCount;
    start->ModeIndex = Args().ModeIndex;
    start->ShouldBePaid = Args().ShouldBePaid;
    co_await ExecuteAndWaitResultAsync<BingoGameController>(token);
}

}  // namespace Kavo::Bingo
