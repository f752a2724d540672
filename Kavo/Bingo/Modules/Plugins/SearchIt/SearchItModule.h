#pragma once

#include "Kavo/Bingo/Modules/Plugins/SearchIt/SearchItInfoProvider.h"

namespace Kavo::Bingo::SearchIt {

// Cards that are won by finding what lies below them, instead of by rows.
class SearchItModule final : public Room::ModuleBase<SearchItModule, SearchItInfoProvider, ISearchItInfoProvider> {
public:
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::SearchIt
