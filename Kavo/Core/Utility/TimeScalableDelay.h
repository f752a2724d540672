#pragma once

namespace Kavo::Core {

// A wait in game time that can be hurried while it runs, as when the player skips an animation.
class TimeScalableDelay final : public Object {
public:
    explicit TimeScalableDelay(double seconds) : _seconds(seconds) {}

    // Acts from the next frame.
    float TimeScale = 1;

    // Called at the end of each run, also of a cancelled one.
    void OnCompleted(std::function<void()> callback) { _onCompleted.push_back(std::move(callback)); }
    Task<> RunAsync(CancellationToken token = {});

private:
    Task<> WaitAsync(CancellationToken token) const;

    const double _seconds;
    std::vector<std::function<void()>> _onCompleted;
};

}  // namespace Kavo::Core
