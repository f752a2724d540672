/*
 * Fills the container with the services of the game's features, mostly by handing the builder to
 * one installer per feature and otherwise by single registrations. It starts nothing itself:
 * objects are made when the container resolves them, and FeaturesController later runs the root
 * controllers. Since the order of the calls also orders initialization, a new line's place matters
 * as much as its content.
 */
#include "App/FeaturesInstaller.h"

#include "App/InfrastructureInstaller.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/StartRoundService.h"
#include "Kavo/Cheats/FtueCheatsTabHandler.h"
#include "Kavo/Core/LocalNotifications/LocalNotificationsInstaller.h"
#include "Kavo/Core/Navigation/TransitionWipeAnimator.h"
#include "Kavo/Core/PointingFinger/FingerPointerService.h"
#include "Kavo/Core/Presentation/PresentationInstaller.h"
#include "Kavo/Core/UI/AnimationSkip/AnimationSkipService.h"
#include "Kavo/Core/Utility/IdleQueueRunner.h"
#include "Kavo/Features/Cards/CardsInstaller.h"
#include "Kavo/Features/DailyReward/DailyRewardInstaller.h"
#include "Kavo/Features/Dev/Cheats/ConsoleCheatsTabHandler.h"
#include "Kavo/Features/Dev/Cheats/JsonsCheatsTabHandler.h"
#include "Kavo/Features/Dev/Cheats/SwitchServerEnvironmentCommand.h"
#include "Kavo/Features/Dev/Cheats/SystemCheatsTabHandler.h"
#include "Kavo/Features/Dev/Cheats/UtilsCheatsTabHandler.h"
#include "Kavo/Features/ErrorHandling/ErrorHandlingInstaller.h"
#include "Kavo/Features/ExitRoundConfirmation/ExitRoundConfirmationContent.h"
#include "Kavo/Features/Friends/FriendsInstaller.h"
#include "Kavo/Features/Ftue/FtueProgressService.h"
#include "Kavo/Features/HardDeprecation/HardDeprecationInstaller.h"
#include "Kavo/Features/HourlyReward/HourlyRewardInstaller.h"
#include "Kavo/Features/InviteFriends/InviteFriendsInstaller.h"
#include "Kavo/Features/Leagues/LeaguesInstaller.h"
#include "Kavo/Features/Lobby/AppIdleState.h"
#include "Kavo/Features/Lobby/FtueBingoRules/FtueBingoRules.h"
#include "Kavo/Features/Lobby/LobbyGate.h"
#include "Kavo/Features/Lobby/LobbyInstaller.h"
#include "Kavo/Features/Momentum/MomentumInstaller.h"
#include "Kavo/Features/Monetization/MonetizationControllers.h"
#include "Kavo/Features/Payments/PaymentsInstaller.h"
#include "Kavo/Features/PhotoBooth/PhotoBoothProvider.h"
#include "Kavo/Features/Puzzles/PuzzlesInstaller.h"
#include "Kavo/Features/Quest/QuestInstaller.h"
#include "Kavo/Features/RateUs/RateUsInstaller.h"
#include "Kavo/Features/RewardClaimPopup/RewardClaimPendingRequests.h"
#include "Kavo/Features/Room/RoomInstaller.h"
#include "Kavo/Features/RoundSummary/Cheats/SummaryCheatsTabHandler.h"
#include "Kavo/Features/Saga/Installer/SagaInstaller.h"
#include "Kavo/Features/Settings/SettingsInstaller.h"
#include "Kavo/Features/SkuSystem/SkuSystemInstaller.h"
#include "Kavo/Features/SkuSystem/Widgets/FlyingSkuTargetWidgetsRegistry.h"
#include "Kavo/Features/Store/StoreInstaller.h"
#include "Kavo/Features/TermsConsentGate/TermsConsentGateInstaller.h"
#include "Kavo/Features/UserProfile/UserProfileInstaller.h"
#include "Kavo/Features/Wallet/WalletService.h"

namespace App {

using namespace Kavo::Features;
using Ftue::FtueSystemInstaller;
using Lobby::AppIdleState;
using Lobby::FtueBingoRulesInstaller;
using Lobby::ILobbyGate;
using Lobby::LobbyGate;
using Lobby::LobbyInstaller;
using RulesPopup::RulesPopupInstaller;
using SkuSystem::FlyingSkuTargetWidgetsRegistry;
using SkuSystem::SkuSystemInstaller;
using Wallet::WalletInstaller;

// The order decides which service is initialized first. The empty lines avoid merge conflicts.
void FeaturesInstaller::Install(ContainerBuilder& builder) {
    // Comes first, so the services for balances are initialized before those of the features below
    // that pay out or spend.
    builder.Install<SkuSystemInstaller>();

    builder.Install<FtueSystemInstaller>();

    builder.Install<PresentationInstaller>();

    builder.Install<PointingFingerInstaller>();

    // One registry for the whole scope, so the pages that features add are the same ones that the
    // confirmation shows when a player leaves a round.
    builder.Register<ExitRoundConfirmation::ExitRoundConfirmationContentRegistry>(Lifetime::Singleton)
        .As<ExitRoundConfirmation::IExitRoundConfirmationContentRegistry>();

    builder.Install<WalletInstaller>();

    // This and the other features are installed whether or not there is a server. The check for
    // one is in FeaturesController, which then leaves their root controllers unstarted, while
    // their services can still be resolved.
    builder.Install<HourlyReward::HourlyRewardInstaller>();

    builder.Install<DailyReward::DailyRewardInstaller>();

    builder.Install<Puzzles::PuzzlesInstaller>();

    builder.Install<Momentum::MomentumInstaller>();

    builder.Install<Monetization::MonetizationInstaller>();

    builder.Install<Payments::PaymentsInstaller>();

    builder.Install<InviteFriends::InviteFriendsInstaller>();

    builder.Install<Store::StoreInstaller>();

    // The wipe animator and the default handler are registered by interface, so code that changes
    // screens need not name these classes.
    builder.Register<TransitionWipeAnimator>(Lifetime::Singleton).As<ITransitionWipeAnimator>();
    builder.Register<DefaultTransitionHandler>(Lifetime::Singleton).As<ITransitionHandler>();

    builder.Install<LobbyInstaller>();

    builder.Install<HardDeprecation::HardDeprecationInstaller>();

    builder.Install<UserProfile::UserProfileInstaller>();

    builder.Install<Features::Friends::FriendsInstaller>();

    builder.Install<Leagues::LeaguesInstaller>();

    builder.Install<FtueBingoRulesInstaller>();

    builder.Install<Room::RoomInstaller>();

    builder.Install<Saga::SagaInstaller>();

    builder.Install<Quest::QuestInstaller>();

    builder.Install<Features::Cards::CardsInstaller>();

    builder.Install<Features::ErrorHandling::ErrorHandlingInstaller>();

    builder.Install<RulesPopupInstaller>();

    builder.Install<RateUs::RateUsInstaller>();

    builder.Install<TermsConsentGate::TermsConsentGateInstaller>();

    // A singleton, because those who ask for a claim and those who show it have to see the same
    // list of requests.
    builder.Register<RewardClaimPopup::RewardClaimPendingRequests>(Lifetime::Singleton)
        .As<RewardClaimPopup::IRewardClaimPendingRequests>();

    // Transient, unlike the singletons around it: each resolve gives a new command, so nothing is
    // kept from one use to the next.
    builder.Register<Dev::SwitchServerEnvironmentCommand>(Lifetime::Transient);

    // The tabs for cheats are registered one by one through the same helper, and they are
    // registered in every scope that uses this installer. Nothing here looks at DeveloperTools.
    RegisterCheatsTab<Dev::SystemCheatsTabHandler>(builder);

    RegisterCheatsTab<Dev::ConsoleCheatsTabHandler>(builder);

    RegisterCheatsTab<Dev::UtilsCheatsTabHandler>(builder);

    RegisterCheatsTab<Kavo::Cheats::FtueCheatsTabHandler>(builder);

    RegisterCheatsTab<Dev::JsonsCheatsTabHandler>(builder);

    RegisterCheatsTab<RoundSummary::SummaryCheatsTabHandler>(builder);

    builder.Register<PhotoBooth::PhotoBoothProvider>(Lifetime::Singleton).As<PhotoBooth::IPhotoBoothProvider>();

    // Comes after the features' own services, so what it registers is initialized later than they
    // are.
    builder.Install<InfrastructureInstaller>();

    builder.Install<AnimationSkipInstaller>();

    builder.Install<Settings::SettingsInstaller>();

    builder.Install<LocalNotificationsInstaller>();

    // Registered without an interface, so users ask for the class itself. It has to be one
    // instance: a target that a widget enters must be found by the reward that flies to it.
    builder.Register<FlyingSkuTargetWidgetsRegistry>(Lifetime::Singleton);

    builder.Register<LobbyGate>(Lifetime::Singleton).As<ILobbyGate>();

    // As names the class beside its interface, so both lead to the same instance. Two instances
    // could disagree on whether the app is idle.
    builder.Register<AppIdleState>(Lifetime::Singleton).As<IAppIdleState, AppIdleState>();

    // IInitializable has the container initialize the runner without anyone asking for it first.
    // As the last registration it follows the idle state and the lobby gate in that order.
    builder.Register<IdleQueueRunner>(Lifetime::Singleton).As<IIdleQueueRunner, IInitializable>();
}

}  // namespace App
