/*
 * Registers what one lobby visit needs in its scope, then runs LobbyScreenController there with
 * the scope's own arguments.
 */
#include "Kavo/Features/Lobby/Screen/LobbyScopeController.h"

#include "Kavo/Core/Scopes/ScopeTags.h"
#include "Kavo/Features/Lobby/Cheats/LobbyCheatsTabHandler.h"
#include "Kavo/Features/Lobby/Screen/LobbyScreenController.h"
#include "Kavo/Features/WidgetBar/Cheats/WidgetBarCheatsTabHandler.h"

namespace Kavo::Features::Lobby {

void LobbyScopeController::Install(ContainerBuilder& builder) {
    RegisterMainScopeTag(builder, "lobby");
    // One instance per scope, so the lobby that sets the handler shares it with whoever fires the
    // trigger.
    builder.Register<LobbyPostRoundFlowTrigger>(Lifetime::Singleton);
    RegisterCheatsTab<LobbyCheatsTabHandler>(builder);
    RegisterCheatsTab<WidgetBar::WidgetBarCheatsTabHandler>(builder);
}

Task<> LobbyScopeController::FlowAsync(CancellationToken token) {
    return ExecuteAndWaitResultAsync<LobbyScreenController>(Args(), std::move(token));
}

}  // namespace Kavo::Features::Lobby
