/*
 * Bumps two targets in turn, waits a random time and begins again. The loop has no end of its own:
 * it stops through its token, which follows the component's lifetime and is cancelled when the
 * component is disabled.
 */
#include "Kavo/Features/Lobby/RoomSelect/Views/BcsPopupAnimator.h"

namespace Kavo::Features::Lobby {

COMPONENT(BcsPopupAnimator);

static const ClassLogger Log("BcsPopupAnimator");

void BcsPopupAnimator::Run() {
    _running = CancellationSource(LifetimeToken());
    Forget(RunAsync(_running.Token()), Log, _running.Token());
}

Task<> BcsPopupAnimator::RunAsync(CancellationToken token) {
    Random random;
    co_await Delay(BumpFirstDelaySeconds, token);
    while (true) {
        _bumps.clear();
        for (const auto& target : {_playButton, _nextMode}) {
            _bumps.push_back(Bump(target, BumpSettings));
            co_await Delay(BumpStaggerSeconds, token);
        }
        co_await Delay(random.NextFloat(BumpMinIntervalSeconds, BumpMaxIntervalSeconds), token);
    }
}

void BcsPopupAnimator::OnDisabled() {
    _running.Cancel();
    for (auto& bump : std::exchange(_bumps, {})) {
        // Takes each bump to its end, so no button stays stuck half way.
        bump.Kill(Tween::Complete);
    }
    Component::OnDisabled();
}

}  // namespace Kavo::Features::Lobby
