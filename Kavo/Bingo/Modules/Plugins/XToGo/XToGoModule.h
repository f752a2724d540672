#pragma once

#include "Kavo/Bingo/Modules/Plugins/XToGo/XToGoInfoProvider.h"

namespace Kavo::Bingo::XToGo {

// Shows which cells would win.
class XToGoModule final : public Room::ModuleBase<XToGoModule, XToGoInfoProvider, IXToGoInfoProvider> {
public:
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::XToGo
