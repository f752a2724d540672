/*
 * Moves a slider and a counter text together, either at once or as a tween with glowing particles.
 * Both ways first clear and kill the run in `_run`, so at most one is current. SetProgressAsync
 * compares its own run with `_run` after the wait: if they differ, a newer call has taken over,
 * and the glow and the resting count are left to that one.
 */
#include "Kavo/Core/UI/Progress/ProgressBarView.h"

namespace Kavo::Core {

COMPONENT(ProgressBarView);

float SliderValueOf(int count, int total, float minimum) {
    // 3 of 10 gives 0.3 and 0 of 20 gives 0.1 at a minimum of 0.1. There is no upper limit here:
    // 12 of 10 gives 1.2.
    return total == 0 ? minimum : std::max(minimum, static_cast<float>(count) / static_cast<float>(total));
}

void ProgressBarView::SetProgress(int currentCount, int totalCount) {
    std::exchange(_run, {}).Kill();
    for (const auto& particles : _glowParticles) {
        particles->Stop();
    }
    _progressSlider->SetValue(SliderValueOf(currentCount, totalCount, _minSliderValue));
    if (_progressText) {
        _progressText->SetText("{0}/{1}", currentCount, totalCount);
    }
    _currentCount = currentCount;
}

Task<> ProgressBarView::SetProgressAsync(int currentCount, int totalCount, float durationSeconds,
                                         CancellationToken token) {
    // Measured from where the slider stands now, so it has to come before Run. Going from 0.6 to
    // 0.6 is no way at all and doesn't glow.
    float way = SliderValueOf(currentCount, totalCount, _minSliderValue) - _progressSlider->Value();
    if (std::abs(way) >= _minProgressDeltaToPlayParticles) {
        for (const auto& particles : _glowParticles) {
            particles->Play();
        }
    }
    auto run = Run(currentCount, totalCount, durationSeconds);
    co_await run.Done(CancellationSource(token, LifetimeToken()).Token());
    if (_run == run) {
        for (const auto& particles : _glowParticles) {
            particles->Stop();
        }
        // Set only on arrival. A run from 3 to 4 that is replaced by one to 6 leaves 3 here, and
        // the new counter starts from that.
        _currentCount = currentCount;
    }
}

Sequence ProgressBarView::Run(int currentCount, int totalCount, float durationSeconds) {
    // Clears _run before the kill: whoever awaits the old run goes on inside of it.
    std::exchange(_run, {}).Kill();
    Sequence run;
    run.Append(
        Tween::Slide(_progressSlider, SliderValueOf(currentCount, totalCount, _minSliderValue), durationSeconds));
    if (_progressText) {
        run.Join(Tween::Value(_currentCount, currentCount, durationSeconds, this, [totalCount](auto* self, int count) {
            self->_progressText->SetText("{0}/{1}", count, totalCount);
        }));
    }
    run.LinkTo(this);
    _run = run;
    return run;
}

}  // namespace Kavo::Core
