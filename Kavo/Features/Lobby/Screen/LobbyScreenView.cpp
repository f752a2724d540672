/*
 * Takes the HUD apart when the player starts to look around and builds it up again afterwards, as
 * long as the view is enabled.
 */
#include "Kavo/Features/Lobby/Screen/LobbyScreenView.h"

#include "Kavo/Core/UI/Construct/ScreenConstructAnimator.h"

namespace Kavo::Features::Lobby {

COMPONENT(LobbyScreenView);

void LobbyScreenView::SetCameraLookAround(Ref<Saga::ICameraLookAround> lookAround) {
    _lookAround = std::move(lookAround);
    // The view may have been enabled before it got `lookAround`, and then OnEnabled subscribed to
    // nothing. If it is disabled now, the next OnEnabled subscribes.
    if (IsActiveAndEnabled()) {
        OnEnabled();
    }
}

void LobbyScreenView::OnEnabled() {
    if (_lookAround) {
        _lookAroundBegan = _lookAround->OnLookAroundBegan().Subscribe(this, &LobbyScreenView::DeconstructHud);
        _lookAroundEnded = _lookAround->OnLookAroundEnded().Subscribe(this, &LobbyScreenView::ConstructHud);
    }
}

void LobbyScreenView::OnDisabled() {
    _lookAroundBegan.Reset();
    _lookAroundEnded.Reset();
}

// A newer animation stops the one that runs.
void LobbyScreenView::DeconstructHud() {
    Forget(Owner().Get<ScreenConstructAnimator>()->PlayDeconstructAsync({}));
}
void LobbyScreenView::ConstructHud() {
    Forget(Owner().Get<ScreenConstructAnimator>()->PlayConstructAsync({}));
}

}  // namespace Kavo::Features::Lobby
