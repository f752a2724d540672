/*
 * Registers the services behind the bingo cards: round data, patterns, detection, completion,
 * show, daubs and cell scores. Registering creates nothing by itself; objects are made when they
 * are resolved, except for the round data service, which a build callback creates. For a bingo,
 * the detector calls IBingoService, which in turn uses the completion service and the show
 * service, so each step can be replaced through its interface. Most services are scoped, so their
 * users within a scope share one instance and its state.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/BingoCardsModule.h"

#include "Kavo/Bingo/Modules/Basis/BingoCards/BingoCardsModuleController.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/BingoCardsFactory.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Controllers/CardController.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Modifiers/ModifierApplier.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/DefaultBingoPatternProvider.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/BingoPatternAnimator.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/BingoShowAnimator.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/BingoStampAnimator.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/CardDeconstructionAnimator.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/ShowBingoService.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/CellScores.h"

namespace Kavo::Bingo::BingoCards {

// The types belong to the LastChanceCannon namespace but are registered with the cards, so having
// them doesn't depend on that plugin's own registrations.
static void RegisterScoreCalculationSystem(ContainerBuilder& builder) {
    using namespace LastChanceCannon;
    builder.Register<BingoOneToGoOpportunityChecker>(Lifetime::Scoped).As<IBingoOneToGoOpportunityChecker>();
    builder.Register<DaubChainCalculator>(Lifetime::Scoped).As<IDaubChainCalculator>();
    builder.Register<DaubChainBingoCalculator>(Lifetime::Scoped).As<IDaubChainBingoCalculator>();
    // Four providers share ICellScoreProvider. A consumer has to resolve them as a collection;
    // asking for a single one can't give it all four scores.
    builder.Register<AddsOneToGoScoreProvider>(Lifetime::Scoped).As<ICellScoreProvider>();
    builder.Register<GachaPowerUpScoreProvider>(Lifetime::Scoped).As<ICellScoreProvider>();
    builder.Register<BingoByChainReactionScoreProvider>(Lifetime::Scoped).As<ICellScoreProvider>();
    builder.Register<BingoBySingleCellOneToGoScoreProvider>(Lifetime::Scoped).As<ICellScoreProvider>();
    // These two also share one interface, and the same holds for them.
    builder.Register<BombModifierChainTriggerProvider>(Lifetime::Scoped).As<IModifierChainTriggerProvider>();
    builder.Register<CandyModifierChainTriggerProvider>(Lifetime::Scoped).As<IModifierChainTriggerProvider>();
    builder.Register<CellScoresCalculator>(Lifetime::Scoped).As<ICellScoresCalculator>();
}

// The order of these lines doesn't have to follow the dependencies, because constructor arguments
// are resolved only when an object is made. The detector, for example, is registered before the
// bingo service and the checker that it takes.
void BingoCardsModule::LoadAtBootstrap(ContainerBuilder& builder) {
    // One object per scope answers for both interfaces.
    builder.Register<BingoCardsAssetPathProvider>(Lifetime::Scoped)
        .As<IBingoCardsAssetPathProvider, Room::IModulePreloadAssetPathProvider>();
    // Must not be transient: the detector would then get a new instance that hasn't heard the
    // round's data, and its lookup of a card's patterns would fail.
    builder.Register<Round::RoundDataService>(Lifetime::Scoped).As<Round::IRoundDataService>();
    // Created at once, so that it hears of the round's data.
    builder.OnBuilt([](Resolver& scope) { (void)scope.Resolve<Round::IRoundDataService>(); });
    builder.Register<DefaultBingoPatternProvider>(Lifetime::Scoped).As<IBingoPatternProvider>();
    Room::StartWithModule<BingoCardsModuleController, IBingoCardsInfoProvider>(builder);
    builder.Register<BingoCardsFactory>(Lifetime::Transient).As<IBingoCardsFactory>();
    // Registration alone detects nothing. The detector subscribes to the room's events only when
    // Start is called, and that has to happen before the cards are announced.
    builder.Register<DefaultBingoDetector>(Lifetime::Scoped).As<IBingoDetector>();
    builder.Register<BingoCompletionService>(Lifetime::Scoped).As<IBingoCompletionService>();
    builder.Register<PreBingoTaskAwaiter>(Lifetime::Scoped).As<IPreBingoTaskAwaiter>();
    builder.Register<BingoService>(Lifetime::Scoped).As<IBingoService>();
    builder.Register<ShowBingoService>(Lifetime::Scoped).As<IShowBingoService>();
    builder.Register<BingoShowAnimator>(Lifetime::Scoped).As<IBingoShowAnimator>();
    builder.Register<BingoPatternAnimator>(Lifetime::Scoped).As<IBingoPatternAnimator>();
    builder.Register<BingoStampAnimator>(Lifetime::Scoped).As<IBingoStampAnimator>();
    builder.Register<CardDeconstructionAnimator>(Lifetime::Scoped).As<ICardDeconstructionAnimator>();
    // Has no interface, so it is resolved by its concrete type.
    builder.Register<BingoRewardVisualizer>(Lifetime::Scoped);
    // Transient, like the cards factory and the normal daub strategy: each resolve gives a new
    // object, so no state is shared through them.
    builder.Register<ModifierApplier>(Lifetime::Transient).As<IModifierApplier>();
    builder.Register<BingoChecker>(Lifetime::Scoped).As<IBingoChecker>();
    // Rooms without the x-to-go plugin need it as well.
    builder.Register<XToGoChecker>(Lifetime::Scoped).As<IXToGoChecker>();
    builder.Register<DaubStrategiesProvider>(Lifetime::Scoped).As<IDaubStrategiesProvider>();
    builder.Register<NormalDaubStrategy>(Lifetime::Transient).As<IDaubStrategy>();
    builder.Register<DaubApplier>(Lifetime::Scoped).As<IDaubApplier>();
    RegisterScoreCalculationSystem(builder);
}

}  // namespace Kavo::Bingo::BingoCards
