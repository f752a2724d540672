/*
 * Fills the app scope with the automation commands and ties that scope to the CommandScopeHolder.
 * When the container is built, the holder gets the scope and can resolve the commands from it;
 * when the scope is disposed, the holder lets go of it. The development deep link service is told
 * about the new scope in the same step, if there is one.
 */
#include "Kavo/Cheats/AutomationCommandsInstaller.h"

#include "Kavo/Cheats/AppCommands.h"
#include "Kavo/Cheats/CommandScopeHolder.h"
#include "Kavo/Cheats/EventCommands.h"
#include "Kavo/Cheats/InviteFriendsCommands.h"
#include "Kavo/Cheats/LeaguesCommands.h"
#include "Kavo/Cheats/OverlayCommands.h"
#include "Kavo/Cheats/PlayerCommands.h"
#include "Kavo/Cheats/PurchaseCommands.h"
#include "Kavo/Cheats/SagaCommands.h"
#include "Kavo/Cheats/ScreenCommands.h"
#include "Kavo/Features/Dev/DeepLinks/IDevDeepLinkService.h"

namespace Kavo::Cheats {

// Registers each type of the pack under the one interface, which is how
// CommandScopeHolder::GetCommands finds them all with a single ResolveAll. The word "template" is
// needed because the type that Register returns depends on TCommands.
template <class... TCommands>
static void Register(ContainerBuilder& builder) {
    (builder.Register<TCommands>(Lifetime::Singleton).template As<IAutomationCommand>(), ...);
}

void AutomationCommandsInstaller::Install(ContainerBuilder& builder) {
    // A new command has to be added to one of these two lists, or else the automation server
    // doesn't get it.
    Register<RestartCommand, ClearDataCommand, ClearAllCommand, ClearRoomsCommand, GrantTermsConsentCommand,
             GetAppInstanceIdCommand, SetTimeScaleCommand, TapRewardClaimAnywhereCommand, SyncUserStateCommand,
             SetCreditsCommand, SetRoomCommand, SkipFtueCommand, ResetFtueStepCommand, TapNavButtonCommand,
             WaitForNavButtonTouchableCommand, PlayWidgetBarIconAnimationCommand, SwitchToProductionCommand,
             SwitchToPreproductionCommand, TogglePerformanceInfoCommand, ApplyOverlayCommand, ClearOverlayCommand,
             HideServerEntriesCommand>(builder);
    Register<CompleteSagaSceneUnclaimedCommand, MoveToSagaSceneCommand, RestartSagaSceneCommand,
             GrantQuestPointsCommand, PlayQuestProgressCommand, AddMomentumProgressCommand,
             ShowMomentumPostRoundIfPendingCommand, RestartPuzzlesCommand, GetLeaguesSnapshotCommand,
             MarkLeaguesResultShownCommand, ResetLeaguesLocalStateCommand, SimulateLeaguesRoundCommand,
             StartLeaguesCycleCommand, EndLeaguesCycleCommand, AddInviteFriendsInvitedFriendsCommand,
             AdvanceInviteFriendsTierCommand, AdvanceInviteFriendsTierProgressCommand, SimulateReferralDeepLinkCommand,
             MakePurchaseCommand, ForceFulfillCommand, SetPurchaseSimulationCommand, ResetOfferRetirementCommand>(
        builder);
    // These are helpers, registered under their own types, so ResolveAll for commands doesn't
    // return them. Each resolve makes a new one.
    builder.Register<CheatBalances>(Lifetime::Transient);
    builder.Register<SkipFtueCheat>(Lifetime::Transient);

    // Only a game that a program plays has a CommandScopeHolder.
    builder.OnBuilt([](Resolver& scope) {
        // TryResolve lets the installer work in scopes that lack the service, where it simply
        // skips the step.
        if (auto holder = scope.TryResolve<CommandScopeHolder>()) {
            holder->SetCurrent(Self(&scope));
        }
        if (auto links = scope.TryResolve<Features::Dev::IDevDeepLinkService>()) {
            links->OnAppScopeCreated();
        }
    });
    builder.OnDispose([](Resolver& scope) {
        // The scope is passed along so that the holder forgets only this one. If a newer scope was
        // set before the old one is disposed, the newer one stays.
        if (auto holder = scope.TryResolve<CommandScopeHolder>()) {
            holder->Clear(scope);
        }
    });
}

}  // namespace Kavo::Cheats
