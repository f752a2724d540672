/*
 * Steps through the frames of a sheet and hands the current one to the Look of the Graphic on the
 * same object. Play() rewinds; Update() adds the elapsed time in frames, fractions included, and
 * then calls the action registered for the frame it lands on. Fit() brings sheet, speed and range
 * into order on enabling and after a change of columns or rows.
 */
#include "Kavo/Core/UI/Graphics/UISpriteSheetAnimator.h"

#include "Engine/Console.h"
#include "Engine/UI/Graphic.h"

namespace Kavo::Core {

COMPONENT(UISpriteSheetAnimator);

void UISpriteSheetAnimator::OnEnabled() {
    Component::OnEnabled();
    Fit();
}

void UISpriteSheetAnimator::Start() {
    if (_playOnStart) {
        Play();
    }
}

void UISpriteSheetAnimator::SetColumns(int columns) {
    _columns = columns;
    Fit();
}

void UISpriteSheetAnimator::SetRows(int rows) {
    _rows = rows;
    Fit();
}

void UISpriteSheetAnimator::Fit() {
    _columns = std::max(_columns, 1);
    _rows = std::max(_rows, 1);
    _fps = std::max(_fps, MinFps);
    // On a sheet of 4 x 4, the default -1 becomes 15. An end that still fits is kept, so a larger
    // sheet doesn't widen the range.
    if (_endFrame < 0 || _endFrame >= TotalFrames()) {
        _endFrame = TotalFrames() - 1;
    }
    _startFrame = std::clamp(_startFrame, 0, _endFrame);
    Show("_Columns", static_cast<float>(_columns));
    Show("_Rows", static_cast<float>(_rows));
}

void UISpriteSheetAnimator::Show(const char* name, float value) {
    if (auto graphic = Get<Graphic>()) {
        graphic->Look.Set(name, value);
    }
}

void UISpriteSheetAnimator::Play() {
    _isPlaying = true;
    // No frame has this index, so the next Update() calls an action even if it lands on the frame
    // that was shown last.
    _lastFrameIndex = -1;
    _currentFrame = static_cast<float>(_startFrame);
}

void UISpriteSheetAnimator::Reset() {
    _currentFrame = static_cast<float>(_startFrame);
    Show("_Frame", _currentFrame);
}

void UISpriteSheetAnimator::SetFrameIndex(int frameIndex) {
    _currentFrame = static_cast<float>(std::clamp(frameIndex, 0, TotalFrames() - 1));
    Show("_Frame", _currentFrame);
}

void UISpriteSheetAnimator::SetFrameRange(int startFrame, int endFrame) {
    _startFrame = std::clamp(startFrame, 0, TotalFrames() - 1);
    _endFrame = std::clamp(endFrame, _startFrame, TotalFrames() - 1);
}

void UISpriteSheetAnimator::RegisterFrameEvent(int frameIndex, std::function<void()> action) {
    if (frameIndex < 0 || frameIndex >= TotalFrames()) {
        Console::Write(Console::Level::Warning,
                       Text::Format("Frame index {0} is out of range (0-{1})", frameIndex, TotalFrames() - 1));
        return;
    }
    _frameEvents[frameIndex] = std::move(action);
}

void UISpriteSheetAnimator::Update() {
    if (!_isPlaying) {
        return;
    }
    _currentFrame += _fps * FrameClockOfProcess().ScaledDelta();
    auto start = static_cast<float>(_startFrame);
    auto count = static_cast<float>(_endFrame - _startFrame + 1);
    // With the range 2 to 5, count is 4. A position of 6.5 is 4.5 past the start, so a loop goes
    // on at 2.5, keeping the surplus time; without one it stops at 5.
    if (_currentFrame - start >= count) {
        _isPlaying = _loop;
        _currentFrame = _loop ? start + std::fmod(_currentFrame - start, count) : static_cast<float>(_endFrame);
    }
    int frame = CurrentFrameIndex();
    Show("_Frame", static_cast<float>(frame));
    // Several updates may land on the same frame; only the first of them calls its action.
    if (std::exchange(_lastFrameIndex, frame) != frame) {
        auto event = _frameEvents.find(frame);
        if (event != _frameEvents.end()) {
            // Copied, because the action may put another one in its place.
            auto action = event->second;
            action();
        }
    }
}

}  // namespace Kavo::Core
