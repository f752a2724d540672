/*
 * Puts the services of SearchIt into the room's container. The round config is the shared state:
 * it hears of the round, and the bingo patterns and the card controllers are built on it.
 */
#include "Kavo/Bingo/Modules/Plugins/SearchIt/SearchItModule.h"

#include "Kavo/Bingo/Modules/Basis/BingoCards/Controllers/EachCardController.h"
#include "Kavo/Bingo/Modules/Plugins/SearchIt/SearchItCardController.h"

namespace Kavo::Bingo::SearchIt {

void SearchItModule::LoadAtBootstrap(ContainerBuilder& builder) {
    builder.Register<SearchItAssetPathProvider>(Lifetime::Scoped)
        .As<SearchItAssetPathProvider, Room::IModulePreloadAssetPathProvider>();
    // Scoped, so that all users in a room get the same instance, the one that received the round
    // data.
    builder.Register<SearchItRoundConfigService>(Lifetime::Scoped);
    // Created with the room's scope, because it has to hear of the round.
    builder.OnBuilt([](Resolver& scope) { (void)scope.Resolve<SearchItRoundConfigService>(); });
    builder.Register<SearchItBingoPatternProvider>(Lifetime::Scoped).As<BingoCards::IBingoPatternProvider>();
    builder.Register<SearchItProgressPanelDecorator>(Lifetime::Scoped).As<BingoCards::IBingoCardDecorator>();
    Room::StartWithModule<BingoCards::EachCardController<SearchItCardController>, ISearchItInfoProvider>(builder);
}

}  // namespace Kavo::Bingo::SearchIt
