#pragma once

#include "Kavo/Core/PointingFinger/IPointingFinger.h"
#include "Kavo/Core/Presentation/SpotlightSystem/ISpotlightManager.h"
#include "Kavo/Features/Lobby/Ftue/IFtueButtonView.h"

namespace Kavo::Features::Lobby {

// Lights up one button, which alone can be tapped then, and waits for that.
class LobbyButtonFtueStep final : public Object {
public:
    LobbyButtonFtueStep(Ref<ISpotlightManager> spotlight, Ref<IPointingFinger> finger)
        : _spotlight(std::move(spotlight)), _finger(std::move(finger)) {}

    // However it ends, the light is out by then.
    Task<> ExecuteAsync(Handle<IFtueButtonView> button, bool shouldShowTooltip, CancellationToken token);

private:
    Task<> PointAtAsync(Handle<IFtueButtonView> button, bool shouldShowTooltip, CancellationToken token);

    Ref<ISpotlightManager> _spotlight;
    Ref<IPointingFinger> _finger;
};

}  // namespace Kavo::Features::Lobby
