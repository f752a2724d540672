#pragma once

#include "Engine/Animation/Particles.h"
#include "Engine/Animation/Tween.h"
#include "Engine/UI/Label.h"
#include "Engine/UI/Slider.h"

namespace Kavo::Core {

// What a bar shows of a progress: never less than the least that still looks like one.
float SliderValueOf(int count, int total, float minimum);

// A bar with a counter. It jumps to a value or runs there, glowing. A newer call wins.
class ProgressBarView : public Component {
public:
    void SetProgress(int currentCount, int totalCount);
    // Ends with the run, or at once when a newer call takes over. Cancelled, the bar stays where it was.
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
