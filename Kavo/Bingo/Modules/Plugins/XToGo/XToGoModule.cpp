#include "Kavo/Bingo/Modules/Plugins/XToGo/XToGoModule.h"

#include "Kavo/Bingo/Modules/Basis/BingoCards/Controllers/EachCardController.h"
#include "Kavo/Bingo/Modules/Plugins/XToGo/XToGoCardController.h"

namespace Kavo::Bingo::XToGo {

// The controller's IXToGoChecker comes from the cards module, or from a module with other rules, such as paths.
void XToGoModule::LoadAtBootstrap(ContainerBuilder& builder) {
    builder.Register<XToGoAssetPathProvider>(Lifetime::Scoped)
        .As<XToGoAssetPathProvider, Room::IModulePreloadAssetPathProvider>();
    Room::StartWithModule<BingoCards::EachCardController<XToGoCardController>, IXToGoInfoProvider>(builder);
}

}  // namespace Kavo::Bingo::XToGo
