/*
 * Registers the services of path rooms with the container, each with the lifetime of its scope.
 * Services that the path code asks for by class are registered under their own type, and those
 * that the cards code asks for under its interfaces. The round's config and the record of
 * completed patterns are state that several of these services share.
 */
#include "Kavo/Bingo/Modules/Plugins/Path/PathModule.h"

#include "Kavo/Bingo/Modules/Basis/BingoCards/Controllers/EachCardController.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathBingoDetector.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathCardController.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathScores.h"

namespace Kavo::Bingo::Path {

void PathModule::LoadAtBootstrap(ContainerBuilder& builder) {
    using namespace LastChanceCannon;
    builder.Register<PathAssetPathProvider>(Lifetime::Scoped)
        .As<PathAssetPathProvider, Room::IModulePreloadAssetPathProvider>();
    // It subscribes to the round's data when it is created, and a round announced earlier would be
    // missed.
    builder.Register<PathRoundConfigService>(Lifetime::Scoped);
    // Created with the room's scope, because it has to hear of the round.
    builder.OnBuilt([](Resolver& scope) { (void)scope.Resolve<PathRoundConfigService>(); });
    builder.Register<PathBingoCalculator>(Lifetime::Scoped);
    // It remembers the completed patterns of each card, so whoever records them and whoever asks
    // for new ones need the same instance.
    builder.Register<PathCompletionService>(Lifetime::Scoped);
    builder.Register<PathBingoFlowCoordinator>(Lifetime::Scoped);
    Room::StartWithModule<EachCardController<PathCardController>, IPathInfoProvider>(builder);
    builder.Register<PathProgressPanelDecorator>(Lifetime::Scoped).As<IBingoCardDecorator>();
    builder.Register<PathBingoPatternProvider>(Lifetime::Scoped).As<IBingoPatternProvider>();
    builder.Register<PathBingoDetector>(Lifetime::Scoped).As<IBingoDetector>();
    builder.Register<PathXToGoChecker>(Lifetime::Scoped).As<IXToGoChecker>();
    builder.Register<PathOneToGoOpportunityChecker>(Lifetime::Scoped).As<IBingoOneToGoOpportunityChecker>();
    builder.Register<PathDaubChainBingoCalculator>(Lifetime::Scoped).As<IDaubChainBingoCalculator>();
    // Both providers are registered under one interface, and each adds a score of its own kind.
    builder.Register<PathAddsOneToGoScoreProvider>(Lifetime::Scoped).As<ICellScoreProvider>();
    builder.Register<PathBingoBySingleCellOneToGoScoreProvider>(Lifetime::Scoped).As<ICellScoreProvider>();
}

}  // namespace Kavo::Bingo::Path
