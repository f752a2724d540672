/*
 * Shows progress as segments around a circle, turned into place once at creation. SetProgressAsync
 * switches on one segment per call, and Reset switches them all off.
 */
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpSegmentedProgressBarView.h"

namespace Kavo::Bingo::PowerUps {

COMPONENT(PowerUpProgressBarSegmentView);
COMPONENT(PowerUpSegmentedProgressBarView);

Task<> PowerUpProgressBarSegmentView::ShowAsync(CancellationToken token) {
    Owner().SetActive(true);
    auto clips = Get<ClipPlayer>();
    // The clip is optional; without one the segment simply appears.
    return clips && clips->Find() ? clips->PlayAsync(std::move(token)) : ReadyTask();
}

void PowerUpSegmentedProgressBarView::OnCreated() {
    Component::OnCreated();
    for (std::size_t i = 0; i < _segments.size(); i++) {
        // Three segments are turned by 0, -120 and -240 degrees.
        float turned = -360 * static_cast<float>(i) / static_cast<float>(_segments.size());
        _segments[i]->OwnTransform().SetLocalEuler({0, 0, turned});
    }
}

void PowerUpSegmentedProgressBarView::Reset() {
    for (const auto& segment : _segments) {
        segment->Owner().SetActive(false);
    }
}

Task<> PowerUpSegmentedProgressBarView::SetProgressAsync(int progress, CancellationToken token) {
    // Progress 1 is segment 0. Progress 0 wraps to the largest index, which the range test
    // rejects. Earlier segments are not touched, so progress has to arrive step by step.
    auto index = static_cast<std::size_t>(progress) - 1;
    return index < _segments.size() ? _segments[index]->ShowAsync(std::move(token)) : ReadyTask();
}

}  // namespace Kavo::Bingo::PowerUps
