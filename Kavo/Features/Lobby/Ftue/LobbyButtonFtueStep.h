#pragma once

#include "Kavo/Core/PointingFinger/IPointingFinger.h"
#include "Kavo/Core/Presentation/PresentationChain.h"
#include "Kavo/Core/Presentation/SpotlightSystem/ISpotlightManager.h"
#include "Kavo/Features/Lobby/Screen/LobbyScreenView.h"

namespace Kavo::Features::Lobby {

// Lights up one button of the lobby, lets the player tap nothing else, and waits for that tap. If something covers the
// lobby, waits until it has gone: the player may have opened it just before.
class LobbyButtonFtueStep final : public Object {
public:
    LobbyButtonFtueStep(Ref<ISpotlightManager> spotlight, Ref<IPointingFinger> finger, Ref<IPresentationChain> chain)
        : _spotlight(std::move(spotlight)), _finger(std::move(finger)), _chain(std::move(chain)) {}

    // However the step ends, the button is no longer lit up by then.
    Task<> ExecuteAsync(Handle<ILobbyScreenView> lobby, Handle<IFtueButtonView> button, bool shouldShowTooltip,
                        CancellationToken token);

private:
    // False if something has covered the lobby before the tap.
    Task<bool> TryExecuteAsync(Handle<IFtueButtonView> button, bool shouldShowTooltip, CancellationToken token);
    Task<> PointAtAsync(Handle<IFtueButtonView> button, bool shouldShowTooltip, CancellationToken token);

    Ref<ISpotlightManager> _spotlight;
    Ref<IPointingFinger> _finger;
    Ref<IPresentationChain> _chain;
};

}  // namespace Kavo::Features::Lobby
