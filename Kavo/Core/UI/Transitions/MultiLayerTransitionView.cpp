/*
 * One progress from 0 to 1 drives the layers. A counter lets a newer move end an older one, which
 * then finishes short of its target, and the newer goes on from there.
 */
#include "Kavo/Core/UI/Transitions/MultiLayerTransitionView.h"

namespace Kavo::Core {

COMPONENT(OverlayAnimationLayer);
COMPONENT(MultiLayerTransitionView);

void OverlayAnimationLayer::SetProgress(float globalProgress) {
    // From 0.2 to 0.6, a progress of 0.4 gives 0.5. Equal ends would divide by zero, so such a
    // layer stays clear.
    _overlay->Colour.A = Start == End ? 0 : std::clamp((globalProgress - Start) / (End - Start), 0.0f, 1.0f);
}

void MultiLayerTransitionView::OnEnabled() {
    TransitionView::OnEnabled();
    SetProgress(0);
}

void MultiLayerTransitionView::MoveTo(float progress) {
    _latestCall++;
    SetProgress(progress);
}

Task<> MultiLayerTransitionView::MoveAsync(float target, CancellationToken token) {
    constexpr float shortest = 0.01f;
    auto call = ++_latestCall;
    while (_progress != target && call == _latestCall) {
        token.ThrowIfCancelled();
        auto step = FrameClockOfProcess().ScaledDelta() / std::max(_duration, shortest);
        // The clamp lands exactly on 0 or 1, the only targets, so the comparison above can end the
        // loop.
        SetProgress(std::clamp(_progress + (target > _progress ? step : -step), 0.0f, 1.0f));
        co_await NextFrame(token);
    }
}

void MultiLayerTransitionView::SetProgress(float progress) {
    _progress = progress;
    for (const auto& layer : Owner().AllInChildren<OverlayAnimationLayer>(true)) {
        layer->SetProgress(progress);
    }
}

}  // namespace Kavo::Core
