/*
 * Holds back the start of the round while the room's target is introduced. The steps run strictly
 * one after another: the screen is built up, the target appears with its sound, the top panel
 * plays its effect, and a tooltip opens at the target's placeholder.
 */
#include "Kavo/Bingo/Modules/Plugins/WelcomeRound/RoomTargetTutorialController.h"

#include "Kavo/Core/Audio/AudioCueIds.h"
#include "Kavo/Core/UI/Construct/ScreenConstructAnimator.h"
#include "Kavo/Core/UI/Tooltips/TooltipView.h"

namespace Kavo::Bingo::WelcomeRound {

static constexpr auto TooltipKey = "BingoRoom/Prefabs/Ftue/RoomTargetTutorialTooltip";

Task<> RoomTargetTutorialController::RunPreRoundAsync(Round::PreRoundTaskContext, CancellationToken token) {
    // Ends the tutorial when either the caller cancels or this controller's lifetime is over. It
    // is a local of the coroutine, so it lives through all the waits below.
    const CancellationSource running(token, LifetimeToken());
    co_await _roomLayoutView->ScreenConstructAnimator()->WaitUntilConstructedAsync(running.Token());
    // Without a view only the target's entrance is left out. The effect and the tooltip still
    // follow.
    if (auto view = _roomTarget->View()) {
        view->ViewObject()->SetActive(true);
        _audio->Play(AudioCueIds::FtueRoomTargetEnter);
        view->PlayShowAnimation();
    }
    const auto panel = _roomLayoutView->TopPanel();
    co_await panel->PlayRectFxAsync(running.Token());
    auto tooltip = co_await _assets->InstantiateResourceAsync(TooltipKey, &panel->RoundTargetPlaceholder()->Owner(),
                                                              running.Token());
    // Each callback holds its own reference to the audio service, and so doesn't depend on this
    // controller.
    auto play = [audio = _audio](const char* cue) { return [audio, cue] { audio->Play(cue); }; };
    co_await tooltip->Get<TooltipView>()->ShowAndWaitUntilHiddenAsync(
        running.Token(), play(AudioCueIds::FtueRoomTargetTooltipEnter), play(AudioCueIds::FtueRoomTargetTooltipExit));
}

}  // namespace Kavo::Bingo::WelcomeRound
