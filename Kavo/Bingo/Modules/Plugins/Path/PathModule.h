#pragma once

#include "Kavo/Bingo/Modules/Plugins/Path/PathInfoProvider.h"

namespace Kavo::Bingo::Path {

// Cards that are won by walking, instead of by rows.
class PathModule final : public Room::ModuleBase<PathModule, PathInfoProvider, IPathInfoProvider> {
public:
    // Some take the place of the cards' own.
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::Path
