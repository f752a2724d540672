/*
 * Decides from the room's settings whether the ordinary round is active, and registers the
 * services that run it. Collect keeps the timing from the settings, which the round's controller
 * later reads to work out how long the round lasts. The registrations come in two layers: a common
 * set for all kinds of rounds, and on top of it what the ordinary round adds. Most services live
 * as long as their scope, and some are created together with it so that they miss no event.
 */
#include "Kavo/Bingo/Modules/Core/Round/BingoRoundModule.h"

#include "Kavo/Bingo/Modules/Basis/Character/ICharacterChargeService.h"
#include "Kavo/Bingo/Modules/Core/Round/Analytics/RoundTrackers.h"
#include "Kavo/Bingo/Modules/Core/Round/BingoRoundModuleController.h"
#include "Kavo/Bingo/Modules/Core/Round/Cheats/RoundCheatsTabHandler.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/ServerRounds.h"
#include "Kavo/Bingo/Modules/Core/Round/Rewards/ModifierActivationNotifier.h"
#include "Kavo/Bingo/Modules/Core/Round/Rewards/RoundRewardsExitRoundContent.h"
#include "Kavo/Bingo/Modules/Core/Round/Rewards/RoundRewardsService.h"
#include "Kavo/Bingo/Modules/Core/Round/RoundEnd/RoundEndPhases.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/RoundTimerService.h"

namespace Kavo::Bingo::Round {

// Converts milliseconds to seconds; a missing module or value gives 0. With an interval of 4000 ms
// the result is 4, and the controller's StartRound makes 300 seconds of 75 balls. An interval of 0
// gives a duration of 0 there.
BingoRoundInfoModel ToInfoModel(const Room::RoomModulesDataModel& modules) {
    auto seconds = [](std::optional<int> milliseconds) { return static_cast<float>(milliseconds.value_or(0)) / 1000; };
    return {
        .BallIntervalSeconds = modules.Balls ? seconds(modules.Balls->IntervalMs) : 0,
        .GracePeriodSeconds = modules.RoundEndGracePeriod ? seconds(modules.RoundEndGracePeriod->GracePeriodMs) : 0};
}

Room::CollectResult BingoRoundInfoProvider::Collect(const Room::RoomModulesDataModel& modules,
                                                    Room::ModuleUpdateSource) {
    // For the welcome round the model stays as it was, so this provider remains inactive unless an
    // earlier call has filled it.
    if (!modules.HasFtueTutorial(Features::RoomProgression::FtueDtoTutorial::Welcome)) {
        _infoModel = ToInfoModel(modules);
    }
    return {Id(), Type(), IsActive()};
}

// Registers a service that is created together with the scope, so that it hears of the round from the start.
template <class T>
static void RegisterListener(ContainerBuilder& builder) {
    builder.Register<T>(Lifetime::Scoped);
    // Resolving is enough to create the service, so the result is dropped. Without this call it
    // would come into being only when something else asked for it, and could miss earlier events.
    builder.OnBuilt([](Resolver& scope) { (void)scope.Resolve<T>(); });
}

void LoadBingoRoundCommon(ContainerBuilder& builder) {
    builder.Register<LocalRoundDataService>(Lifetime::Scoped);
    // Both interfaces lead to the same object within a scope, so loading and syncing a round can
    // share state.
    builder.Register<ServerRounds>(Lifetime::Scoped).As<IRemoteRoundDataService, ISyncRoundDataService>();
    builder.Register<RoundEndReceiver>(Lifetime::Scoped).As<IRoundEndReceiver>();
    builder.Register<StartRoundService>(Lifetime::Scoped).As<IStartRoundService>();
    RegisterListener<BingoClaimsCollector>(builder);
    RegisterListener<RoundDaubsCounter>(builder);
    builder.Register<RoundRewardsService>(Lifetime::Scoped).As<IRoundRewardsService>();
    Features::ExitRoundConfirmation::RegisterExitRoundContent<RoundRewardsExitRoundContentProvider>(builder);
    builder.Register<RoundObserver>(Lifetime::Scoped);
    RegisterListener<RoundAnalyticsTracker>(builder);
    RegisterListener<RoundExitTracker>(builder);
    RegisterListener<RoundValidationAnalyticsTracker>(builder);
    // Registered after the trackers above, so that they report a daub before what it activates.
    RegisterListener<ModifierActivationNotifier>(builder);
    RegisterListener<LastChanceAnalyticsTracker>(builder);
    builder.Register<RoundEndRequestSender>(Lifetime::Scoped);
    builder.Register<RoundStatsPublisher>(Lifetime::Scoped);
    builder.Register<RoundResultsEndPhase>(Lifetime::Transient).As<Room::IRoundEndPhase>();
    builder.Register<ModifierEffectsTaskAwaiter>(Lifetime::Scoped).As<IModifierEffectsTaskAwaiter>();
    Room::StartWithModule<BingoRoundModuleController, IBingoRoundInfoProvider>(builder);
    builder.Register<RoundCompletionService>(Lifetime::Scoped).As<IRoundCompletionService>();
    builder.Register<AppPauseDurationTracker>(Lifetime::Scoped);
    builder.Register<ApplicationPauseTracker>(Lifetime::Scoped).As<IApplicationPauseTracker>();
    builder.Register<AppPauseAwareDelay>(Lifetime::Scoped).As<IAppPauseAwareDelay>();
    // If the room has a character, its module replaces this service.
    builder.Register<Character::NoCharacterChargeService>(Lifetime::Scoped).As<Character::ICharacterChargeService>();
    builder.Register<CheatDaubStrategy>(Lifetime::Transient).As<BingoCards::IDaubStrategy>();
    builder.Register<AutoDaubCheat>(Lifetime::Scoped);
    builder.OnBuilt([](Resolver& scope) {
        // The cheat is created only where the switches are registered. Elsewhere it stays a mere
        // registration and does nothing by itself.
        if (scope.TryResolve<RoundCheatSwitches>()) {
            (void)scope.Resolve<AutoDaubCheat>();
        }
    });
    RegisterCheatsTab<RoundCheatsTabHandler>(builder);
}

void BingoRoundModule::LoadAtBootstrap(ContainerBuilder& builder) {
    LoadBingoRoundCommon(builder);
    // The start flow is shared within the scope: the controller sets the fast start on it while
    // building the cards and reads it again while preparing the round.
    builder.RegisterFactory<RoundStartFlowContext>([](Resolver&) { return Make<RoundStartFlowContext>(true, true); },
                                                   Lifetime::Scoped);
    builder.Register<RoundTimerService>(Lifetime::Scoped).As<IRoundTimerService>();
    // The controller runs whatever is registered as RoundIntroController before it shows the room,
    // so a kind of round without an intro still needs an entry here.
    builder.Register<NullRoundIntroController>(Lifetime::Transient).As<RoundIntroController>();
    // Adds a second phase under the same interface as RoundResultsEndPhase from the common set,
    // rather than taking its place.
    builder.Register<RoundSummaryEndPhase>(Lifetime::Transient).As<Room::IRoundEndPhase>();
}

}  // namespace Kavo::Bingo::Round
