/*
 * Draws the summary's progress bar: its numbers, fill, mode colour and the effects for a full bar.
 */
#include "Kavo/Features/RoundSummary/SummaryProgressViews.h"

namespace Kavo::Features::RoundSummary {

COMPONENT(SummaryProgressBarView);
COMPONENT(SummaryPopupStarfishView);

void SummaryProgressBarView::SetProgress(int current, int capacity) {
    _progressText->SetText("{0} / {1}", current, capacity);
    // The fill is a share from 0 to 1, so 8 of 20 gives 0.4. A capacity of 0 gives an empty bar
    // instead of a division by zero, and the text still shows the numbers unclamped.
    _fill->Amount =
        capacity > 0 ? std::clamp(static_cast<float>(current) / static_cast<float>(capacity), 0.0f, 1.0f) : 0;
}

void SummaryProgressBarView::SetModeId(int modeId) {
    const auto entry = std::ranges::find(_modeColors, modeId, &ModeColorEntry::ModeId);
    _background->Colour = entry == _modeColors.end() ? Engine::Colour{1, 1, 1, 1} : entry->Color;
}

void SummaryProgressBarView::PlayCheckmarkAnimation() {
    _reachedMaxEffect->Play();
    _animation->Play("Checkmark");
}

}  // namespace Kavo::Features::RoundSummary
