/*
 * Fills the container for the room popup: the room's pattern and the transition handler are shared
 * by everyone who resolves them, while the mode rewards are made anew for each resolve.
 */
#include "Kavo/Features/Lobby/RoomSelect/RoomSelectInstaller.h"

#include "Kavo/Features/Lobby/RoomSelect/BcsBingoPatternViewController.h"
#include "Kavo/Features/Lobby/RoomSelect/BcsModeRewards.h"
#include "Kavo/Features/Lobby/RoomSelect/RoomBingoPatternTransitionHandler.h"
#include "Kavo/Features/WidgetBar/BcsWidgetBarController.h"

namespace Kavo::Features::Lobby {

void RoomSelectInstaller::Install(ContainerBuilder& builder) {
    builder.Register<CurrentRoomPattern>(Lifetime::Singleton);
    builder.Register<BcsModeRewards>(Lifetime::Transient);
    RegisterViewController<BcsBingoPatternViewController, BcsBingoPatternView>(builder);
    RegisterViewController<WidgetBar::BcsWidgetBarController, WidgetBar::BcsWidgetBarView>(builder);
    // Callers ask for ITransitionHandler and needn't know the class behind it.
    builder.Register<RoomBingoPatternTransitionHandler>(Lifetime::Singleton).As<ITransitionHandler>();
}

}  // namespace Kavo::Features::Lobby
