#pragma once

#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Image.h"

#include "Kavo/Core/UI/Progress/SegmentedProgressButtonView.h"

namespace Kavo::Core {

// One of the up to three parts of a SegmentedProgressView, which finds them below itself. The first is the frame of a
// bar with one segment and the look of a bar filled up to the first, and so on.
class SegmentSetting : public Component {
public:
    Handle<SceneObject> SliderBackground;                           // the frame, with its locks
    std::vector<Handle<SegmentedProgressButtonView>> LockedButton;  // one a segment
    Handle<Image> FillImage;                                        // filled as far as in the other settings
    Handle<CanvasGroup> ChestBackground;

private:
    BOOST_DESCRIBE_CLASS(SegmentSetting, (Component), (SliderBackground, LockedButton, FillImage, ChestBackground), (),
                         ())
};

// A bar of one to three segments. It is filled up to the segment reached, and takes the look of that. Locked segments
// carry a lock. While a change is animated, the new segment counts as reached already.
class SegmentedProgressView : public Component {
public:
    static constexpr int MinSegments = 1;
    static constexpr int MaxSegments = 3;

    // Sets the bar up with nothing reached. The first segment is never locked; each has its own tooltip.
    void Init(int segmentCount, int activeSegmentCount, const std::vector<std::string>& tooltips);
    void SetProgressImmediate(int progress);
    void ResetProgressImmediate() { SetProgressImmediate(0); }
    void SetProgress(int progress) { SetProgress(progress, _tweenDurationSeconds); }
    void SetProgress(int progress, float durationSeconds);
    void IncrementProgress() { SetProgress(_currentProgress + 1); }
    void DecrementProgress() { SetProgress(_currentProgress - 1); }
    void ResetProgress() { SetProgress(0); }
    // Reaches the next segment and opens its lock, which stays locked if this is cancelled.
    Task<> IncrementProgressAsync(CancellationToken token = {});
    // Goes back by one segment, and locks the one that it leaves.
    Task<> DecrementProgressAsync(CancellationToken token = {});
    // Shows a single segment, for when there is nothing to choose.
    void SetDisabledMode();
    void SetActive(bool isActive) { Owner().SetActive(isActive); }

    int SegmentCount() const { return _segmentCount; }
    int CurrentProgress() const { return _currentProgress; }
    float GetFillAmount(int progress) const { return static_cast<float>(progress) / static_cast<float>(_segmentCount); }

private:
    const std::vector<Handle<SegmentSetting>>& Settings();
    void ShowFrame(int segmentCount);
    void SetFill(float amount);

    std::vector<Handle<SegmentSetting>> _settings;
    int _segmentCount = MaxSegments;
    float _tweenDurationSeconds = 0.5f;
    Ease _tweenEase = Ease::OutCubic;
    Handle<RectTransform> _bubblesEffect;  // rides on the end of the fill
    std::vector<Handle<SegmentedProgressButtonView>> _helpButtons;
    int _currentProgress = 0;
    Tween _change;

    BOOST_DESCRIBE_CLASS(SegmentedProgressView, (Component), (), (),
                         (_segmentCount, _tweenDurationSeconds, _tweenEase, _bubblesEffect))
};

}  // namespace Kavo::Core
