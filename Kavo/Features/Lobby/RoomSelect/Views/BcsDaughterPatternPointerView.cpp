/*
 * Shows the pointer's object only while its clip plays: PlayAsync() hides it at the end, and
 * Hide() at any time before.
 */
#include "Kavo/Features/Lobby/RoomSelect/Views/BcsDaughterPatternPointerView.h"

namespace Kavo::Features::Lobby {

COMPONENT(BcsDaughterPatternPointerView);

static const ClassLogger Log("BcsDaughterPatternPointerView");

void BcsDaughterPatternPointerView::PlayReactionAnimation() {
    Forget(PlayAsync(LifetimeToken()), Log, LifetimeToken());
}

Task<> BcsDaughterPatternPointerView::PlayAsync(CancellationToken token) {
    _animation->Owner().SetActive(true);
    co_await _animation->PlayOrThrow("", token);
    _animation->Owner().SetActive(false);
}

// Also deactivates the object, because a clip that ends by throwing skips the last line of
// PlayAsync().
void BcsDaughterPatternPointerView::Hide() {
    _animation->Stop();
    _animation->Owner().SetActive(false);
}

}  // namespace Kavo::Features::Lobby
