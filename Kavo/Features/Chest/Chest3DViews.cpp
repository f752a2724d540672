/*
 * Starts the chests' animations and gives tasks that end with them. The round's chest sets
 * triggers and waits for a named state, while the summary's chest plays a clip and watches its
 * progress.
 */
#include "Kavo/Features/Chest/Chest3DViews.h"

namespace Kavo::Features::Chest {

COMPONENT(InRoundChest3DView);
COMPONENT(SummaryChest3DView);

static constexpr auto IsTamboTime = "isTamboTime";

Task<> InRoundChest3DView::PlayAsync(const char* trigger, std::string state, const CancellationToken& token) {
    _animator->SetTrigger(trigger);
    return _animator->WaitForState(std::move(state), token);
}

Task<> InRoundChest3DView::PlayCapClosingAnimationAsync(bool isTamboTime, CancellationToken token) {
    // Set before the trigger, because the awaited state depends on it: true must lead to
    // IdleTamboTime, false to IdleClosed.
    _animator->SetValue(IsTamboTime, isTamboTime);
    return PlayAsync("Close", isTamboTime ? "IdleTamboTime" : "IdleClosed", token);
}

void InRoundChest3DView::PlayTransitionToTamboTime() {
    _animator->SetValue(IsTamboTime, true);
    _animator->SetTrigger("TamboTime");
}

void InRoundChest3DView::PlayLastChanceBoosterRewardEffect() {
    if (_lastChanceBoosterRewardEffect) {
        _lastChanceBoosterRewardEffect->Owner().SetActive(true);
        _lastChanceBoosterRewardEffect->Play();
    }
}

Task<> SummaryChest3DView::PlayCapOpeningAnimationAsync(float progressToWait, CancellationToken token) {
    static constexpr auto clip = "Summary_Chest_CapOpening";
    _animation->Play(clip);
    const auto* state = _animation->Find(clip);
    // The progress is checked after a frame, so even a share of 0 waits for one. A clip that is
    // missing or has stopped ends the wait too.
    do {
        co_await NextFrame(Phase::Update, token);
    } while (state && state->IsPlaying() && state->NormalizedTime() < progressToWait);
}

void SummaryChest3DView::StopBubbleParticles() {
    _bubbles->Stop();
    _bubbles->Clear();
}

}  // namespace Kavo::Features::Chest
