#pragma once

#include "Engine/Animation/Particles.h"
#include "Engine/Animation/Tween.h"
#include "Engine/UI/Label.h"
#include "Engine/UI/Slider.h"

namespace Kavo::Core {

// The share of `total` that a bar shows, but at least `minimum`, so that it still looks like a bar.
float SliderValueOf(int count, int total, float minimum);

// A bar with a counter. It jumps to a value or runs there, glowing. A newer call wins.
class ProgressBarView : public Component {
public:
    void SetProgress(int currentCount, int totalCount);
    // Ends when the bar has arrived, or at once when a newer call takes over. If this is cancelled, the bar stays where
    // it is.
    Task<> SetProgressAsync(int currentCount, int totalCount, float durationSeconds, CancellationToken token = {});

private:
    Sequence Run(int currentCount, int totalCount, float durationSeconds);

    Handle<Slider> _progressSlider;
    Handle<Label> _progressText;
    std::vector<Handle<Particles>> _glowParticles;
    float _minSliderValue = 0.1f;
    float _minProgressDeltaToPlayParticles = 0.01f;
    int _currentCount = 0;  // as last shown at rest
    Tween _run;

    BOOST_DESCRIBE_CLASS(ProgressBarView, (Component), (), (),
                         (_progressSlider, _progressText, _glowParticles, _minSliderValue,
                          _minProgressDeltaToPlayParticles))
};

}  // namespace Kavo::Core
