#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

class IUISpriteSheetAnimator {
public:
    virtual ~IUISpriteSheetAnimator() = default;
    virtual int Columns() const = 0;
    virtual void SetColumns(int columns) = 0;
    virtual int Rows() const = 0;
    virtual void SetRows(int rows) = 0;
    virtual float Fps() const = 0;
    virtual void SetFps(float fps) = 0;
    virtual bool Loop() const = 0;
    virtual void SetLoop(bool loop) = 0;
    virtual bool IsPlaying() const = 0;
    virtual int CurrentFrameIndex() const = 0;
    virtual int TotalFrames() const = 0;

    // Starts at the first frame of the range.
    virtual void Play() = 0;
    virtual void Stop() = 0;
    virtual void Pause() = 0;
    virtual void Resume() = 0;
    // Shows the first frame of the range, and goes on playing if it plays.
    virtual void Reset() = 0;
    virtual void SetFrameIndex(int frameIndex) = 0;
    // Both frames belong to the range.
    virtual void SetFrameRange(int startFrame, int endFrame) = 0;
    // Called when the animation lands on that frame; there is one for each. Skipped frames call nothing.
    virtual void RegisterFrameEvent(int frameIndex, std::function<void()> action) = 0;
    virtual void UnregisterFrameEvent(int frameIndex) = 0;
    virtual void ClearFrameEvents() = 0;
};

// Plays the pictures of a sheet on the image beside it, counted row by row from the top left.
class UISpriteSheetAnimator : public Component, public IUISpriteSheetAnimator {
public:
    int Columns() const override { return _columns; }
    void SetColumns(int columns) override;
    int Rows() const override { return _rows; }
    void SetRows(int rows) override;
    float Fps() const override { return _fps; }
    void SetFps(float fps) override { _fps = std::max(fps, MinFps); }
    bool Loop() const override { return _loop; }
    void SetLoop(bool loop) override { _loop = loop; }
    bool IsPlaying() const override { return _isPlaying; }
    int CurrentFrameIndex() const override { return static_cast<int>(std::floor(_currentFrame)); }
    int TotalFrames() const override { return _columns * _rows; }

    void Play() override;
    void Stop() override { _isPlaying = false; }
    void Pause() override { _isPlaying = false; }
    void Resume() override { _isPlaying = true; }
    void Reset() override;
    void SetFrameIndex(int frameIndex) override;
    void SetFrameRange(int startFrame, int endFrame) override;
    void RegisterFrameEvent(int frameIndex, std::function<void()> action) override;
    void UnregisterFrameEvent(int frameIndex) override { _frameEvents.erase(frameIndex); }
    void ClearFrameEvents() override { _frameEvents.clear(); }

    void OnEnabled() override;
    void Start() override;
    void Update() override;

private:
    static constexpr float MinFps = 0.1f;

    // Corrects all numbers after a change of the sheet.
    void Fit();
    void Show(const char* name, float value);

    int _columns = 4;
    int _rows = 4;
    float _fps = 30;
    bool _playOnStart = true;
    bool _loop = true;
    int _startFrame = 0;
    int _endFrame = -1;  // the sheet's last
    float _currentFrame = 0;
    bool _isPlaying = false;
    int _lastFrameIndex = -1;
    std::unordered_map<int, std::function<void()>> _frameEvents;

    BOOST_DESCRIBE_CLASS(UISpriteSheetAnimator, (Component), (), (),
                         (_columns, _rows, _fps, _playOnStart, _loop, _startFrame, _endFrame))
};

}  // namespace Kavo::Core
