#pragma once

#include "Kavo/Bingo/Modules/Plugins/Path/PathInfoProvider.h"

namespace Kavo::Bingo::Path {

// Cards that are won by paths instead of rows.
class PathModule final : public Room::ModuleBase<PathModule, PathInfoProvider, IPathInfoProvider> {
public:
    // Some of these services take the place of the cards module's own.
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::Path
