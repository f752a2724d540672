/*
 * Drives a bar with up to three levels, each with its own frame, fill image and background. Init
 * picks the frame and collects its buttons in `_helpButtons`; after that, `_currentProgress`
 * decides the fill and which level's look is seen. Changes are either set at once or tweened in
 * `_change`, which is killed before each new one. The async steps combine such a change with the
 * lock of the segment concerned.
 */
#include "Kavo/Core/UI/Progress/SegmentedProgressView.h"

namespace Kavo::Core {

COMPONENT(SegmentSetting);
COMPONENT(SegmentedProgressView);

// How long the player sees that a segment was lost.
static constexpr double DecrementSeconds = 0.5;

// Found at the first use, because views above may ask before this one is created.
const std::vector<Handle<SegmentSetting>>& SegmentedProgressView::Settings() {
    if (_settings.empty()) {
        _settings = Owner().AllInChildren<SegmentSetting>(true);
    }
    return _settings;
}

void SegmentedProgressView::Init(int segmentCount, int activeSegmentCount, const std::vector<std::string>& tooltips) {
    _segmentCount = std::clamp(segmentCount, MinSegments, MaxSegments);
    ShowFrame(_segmentCount);
    _helpButtons.clear();
    const auto& buttons = Settings().at(static_cast<std::size_t>(_segmentCount - 1))->LockedButton;
    // Uses the count as it was passed, not the clamped one: 0 shows the single frame but sets up
    // no button, and 5 ends at the number of buttons.
    for (int i = 0; i < std::min(segmentCount, static_cast<int>(buttons.size())); ++i) {
        auto index = static_cast<std::size_t>(i);
        const auto& button = buttons[index];
        button->SetActive();
        // With 3 segments and 1 active, the locks are false, true, true.
        button->SetLocked(i >= activeSegmentCount && i > 0);
        // Throws if there are fewer tooltips than buttons to set up.
        button->SetTooltip(tooltips.at(index));
        _helpButtons.push_back(button);
    }
    // Comes after `_segmentCount` is set, since the fill is a share of it.
    SetProgressImmediate(0);
}

void SegmentedProgressView::SetProgressImmediate(int progress) {
    _change.Kill();
    _currentProgress = std::clamp(progress, 0, _segmentCount);
    SetFill(GetFillAmount(_currentProgress));
    int level = 0;
    for (const auto& setting : Settings()) {
        // Levels count from 1, so at progress 0 none matches and all looks are hidden.
        float alpha = ++level == _currentProgress ? 1.0f : 0.0f;
        setting->FillImage->Colour.A = alpha;
        setting->ChestBackground->Alpha = alpha;
    }
}

void SegmentedProgressView::SetProgress(int progress, float durationSeconds) {
    _change.Kill();
    progress = std::clamp(progress, 0, _segmentCount);
    if (progress == _currentProgress) {
        return;
    }
    // Going from 3 to 2 of 3 segments runs the fill from 1 to 2/3. `_currentProgress` already
    // holds the new value while the tween runs.
    float from = GetFillAmount(std::exchange(_currentProgress, progress));
    Sequence change;
    change.Append(Tween::Value(from, GetFillAmount(progress), durationSeconds, this, &SegmentedProgressView::SetFill)
                      .Eased(_tweenEase));
    int level = 0;
    for (const auto& setting : Settings()) {
        float alpha = ++level == progress ? 1.0f : 0.0f;
        change.Join(Tween::Fade(setting->FillImage, alpha, durationSeconds).Eased(_tweenEase))
            .Join(Tween::Fade(setting->ChestBackground, alpha, durationSeconds).Eased(_tweenEase));
    }
    _change = change;
}

Task<> SegmentedProgressView::IncrementProgressAsync(CancellationToken token) {
    // The number of segments reached is also the index of the next one: at 1, it is the second
    // button. It has to be read before IncrementProgress moves it on.
    auto segment = static_cast<std::size_t>(_currentProgress);
    if (segment >= _helpButtons.size()) {
        co_return;
    }
    IncrementProgress();
    // A copy of the handle, because Init may refill `_helpButtons` during the wait.
    auto button = _helpButtons[segment];
    co_await button->PlayUnlockAnimAsync(token);
    // The animation ends quietly when cancelled, so without this line the lock would open anyway.
    token.ThrowIfCancelled();
    button->SetLocked(false);
}

Task<> SegmentedProgressView::DecrementProgressAsync(CancellationToken token) {
    if (_currentProgress < 1) {
        co_return;
    }
    DecrementProgress();
    // Read after the step back: going from 2 to 1 gives index 1, the second segment, which was
    // just left.
    auto segment = static_cast<std::size_t>(_currentProgress);
    if (segment < _helpButtons.size()) {
        _helpButtons[segment]->SetLocked(true);
    }
    co_await Delay(DecrementSeconds, token);
}

void SegmentedProgressView::SetDisabledMode() {
    // Only the display changes; the segment count and the progress keep their values.
    ShowFrame(MinSegments);
    Settings().at(0)->ChestBackground->Alpha = 1;
}

void SegmentedProgressView::ShowFrame(int segmentCount) {
    int count = 0;
    for (const auto& setting : Settings()) {
        setting->SliderBackground->SetActive(++count == segmentCount);
    }
}

void SegmentedProgressView::SetFill(float amount) {
    for (const auto& setting : Settings()) {
        // All levels get the same fill, so the bar's length matches while one look fades into
        // another.
        setting->FillImage->Amount = amount;
    }
    if (_bubblesEffect && !Settings().empty()) {
        const auto& fill = Settings().front()->FillImage->OwnTransform();
        auto rect = fill.Rect();
        // With a rect from -150 and 300 wide, a fill of 2/3 puts the effect at x = 50, turned into
        // world space.
        _bubblesEffect->SetPosition(fill.ToWorld({rect.X + rect.Width * amount, 0}));
    }
}

}  // namespace Kavo::Core
