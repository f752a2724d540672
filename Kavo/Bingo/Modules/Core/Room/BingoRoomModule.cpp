/*
 * Registers the services of a room, mostly as one instance per scope, so that the modules of a
 * visit share the same bus, sounds and animations. The modules collector and the round-end phases
 * are transient instead, and made anew for each request. Nearly all are registered under an
 * interface, which is what consumers have to ask for.
 */
#include "Kavo/Bingo/Modules/Core/Room/BingoRoomModule.h"

#include "Kavo/Bingo/Modules/Basis/BingoCards/Layout/IBingoCardsLayoutView.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/BingoPatterns.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpsModule.h"
#include "Kavo/Bingo/Modules/Core/Room/Animations/FreeBoosterFlightTracker.h"
#include "Kavo/Bingo/Modules/Core/Room/Assets/RoomAssetPreloader.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/BingoRoomAudioPlayer.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/ModulesStartController.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndTaskAwaiter.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundExitService.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/RoomRoundEndPhases.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/RoundEndFlowController.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/RoomViewProvider.h"

namespace Kavo::Bingo::Room {

void BingoRoomModule::LoadAtBootstrap(ContainerBuilder& builder) {
    builder.Register<ModulesCollector>(Lifetime::Transient).As<IModulesCollector>();
    builder.Register<RoomViewProvider>(Lifetime::Scoped).As<IRoomViewProvider>();
    // Scoped, because the preloader itself holds the loaded templates. An instance made for each
    // request would let go of them when it is dropped.
    builder.Register<RoomAssetPreloader>(Lifetime::Scoped).As<IRoomAssetPreloader>();
    builder.Register<BingoRoomEventBus>(Lifetime::Scoped).As<IBingoRoomEventBus>();
    // Wraps the bus registered above, so a request for the room's bus yields the decorator. The
    // room's bus is registered only as IBingoRoomEventBus, because the decorator also takes a
    // plain IEventBus as the app's bus, and would publish back into the room if that led here.
    builder.Decorate<IBingoRoomEventBus, BingoRoomEventBusDecorator>();
    builder.Register<BingoRoomAnimationMediator>(Lifetime::Scoped).As<IBingoRoomAnimationMediator>();
    builder.Register<FreeBoosterFlightTracker>(Lifetime::Scoped).As<IFreeBoosterFlightTracker>();
    // One playback service per room, so that the sounds share its containers and end together.
    builder.Register<AudioPlaybackService>(Lifetime::Scoped).As<IAudioPlaybackService>();
    builder.Register<BingoRoomAudioPlayer>(Lifetime::Scoped).As<IBingoRoomAudioPlayer>();
    builder.Register<BingoCards::BingoPatternsProvider>(Lifetime::Scoped).As<BingoCards::IBingoPatternsProvider>();
    builder.Register<RoundEndTaskAwaiter>(Lifetime::Scoped).As<IRoundEndTaskAwaiter>();
    builder.Register<ChestRewardsTaskAwaiter>(Lifetime::Scoped).As<IChestRewardsTaskAwaiter>();
    // Both phases are registered only as IRoundEndPhase, so consumers can't ask for either by its
    // own type.
    builder.Register<InRoundRewardsAwaitRoundEndPhase>(Lifetime::Transient).As<IRoundEndPhase>();
    builder.Register<BingoCheckRoundEndPhase>(Lifetime::Transient).As<IRoundEndPhase>();
    builder.Register<RoundDeconstructAnimator>(Lifetime::Scoped).As<IRoundDeconstructAnimator>();
    // Registered without an interface, so consumers ask for the class itself.
    builder.Register<BingoCards::CardsAnimatorProvider>(Lifetime::Scoped);
    PowerUps::LoadPowerUpTargets(builder);
    builder.Register<RoundExitService>(Lifetime::Scoped).As<IRoundExitService>();
}

}  // namespace Kavo::Bingo::Room
