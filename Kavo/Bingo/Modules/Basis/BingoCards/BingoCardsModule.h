#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/BingoCardsInfoProvider.h"

namespace Kavo::Bingo::BingoCards {

// The cards of a round, active in every room that has settings for them.
class BingoCardsModule final
    : public Room::ModuleBase<BingoCardsModule, BingoCardsInfoProvider, IBingoCardsInfoProvider> {
public:
    // Registers the services in the room's scope.
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::BingoCards
