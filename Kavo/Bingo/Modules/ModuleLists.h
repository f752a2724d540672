#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"

// All modules that a round may have. A room installs those that are active in the order of the lists, the core first;
// if two modules register the same interface, the later one counts. Their controllers start in reverse: those of the
// plug-ins first, those of the core last.
namespace Kavo::Bingo {

using ModuleList = std::vector<Ref<Room::ICompositionModule>>;

ModuleList CoreModules();
ModuleList BasisModules();
ModuleList PluginModules();

}  // namespace Kavo::Bingo
