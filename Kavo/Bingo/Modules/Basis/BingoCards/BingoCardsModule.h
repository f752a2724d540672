#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"

namespace Kavo::Bingo::BingoCards {

// The cards of a round, active in every room that has settings for them.
class BingoCardsModule final : public Object, public Room::ICompositionModule {
public:
    // For collecting the room's modules.
    void Load(ContainerBuilder& builder) override { LoadModule(builder); }
    // The services of the room's scope.
    static void LoadAtBootstrap(ContainerBuilder& builder);

private:
    static void LoadModule(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::BingoCards
