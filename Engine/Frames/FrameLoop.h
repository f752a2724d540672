#pragma once

#include "Base/Clock.h"

namespace Base {
class SteppedClock;
}

namespace Engine {

using namespace Base;

// The order of a frame.
enum class Stage : std::uint8_t {
    Input,       // clocks have advanced; window events, pointer events and the clicks they make
    Posted,      // what was posted to the main thread
    Update,      // Start and Update hooks, per-frame entry points of scopes, due waits
    Animate,     // tweens, then clip players, state animators, particles, bodies, video, sound
    LateUpdate,  // hooks, then waits
    Layout,      // destroyed objects go; dirty layouts and texts are rebuilt
    Draw,        // left out when headless
    EndOfFrame,  // waits
};

// Runs frames on the main thread and is the clock of the game. Each stage calls what was added to it, by rank and then
// in the order of adding; what is added during a frame runs from the next one on. An error is reported and costs that
// call only.
class FrameLoop final : public IFrameClock {
public:
    // Times that differ by less than this are equal: what lasts as long as a step ends with it, whatever was rounded.
    static constexpr double Forgiven = 0.0001;

    // Runs in real time.
    FrameLoop();
    // Headless: all time of this process moves only with the frames, and each waits until the workers are quiet.
    explicit FrameLoop(Ref<SteppedClock> clock);
    ~FrameLoop() override;
    // After the last frame, while the scene still stands: the workers finish, what was posted runs a last time, and all
    // waits end as cancelled, at once from now on. Dispose the libraries first, or their exchanges are waited for.
    void End();
    // The frame loop of this process.
    static FrameLoop& Current();

    // `function` takes the object first. Lower ranks run earlier within the stage.
    template <class TObject, class TFunction>
    [[nodiscard]] Subscription Add(Stage stage, TObject* object, TFunction function, int rank = 0) {
        return Add(stage, rank, [weak = Weak<TObject>(Self(object)), function = std::move(function)] {
            if (auto held = weak.lock()) {
                std::invoke(function, held.get());
            }
        });
    }
    [[nodiscard]] Subscription Add(Stage stage, int rank, std::function<void()> function);

    // One frame, `seconds` of real time after the last. In real time it adds at most 1/3 s to scaled time.
    void RunFrame(double seconds);
    // Frames of 1/60 s until `seconds` are over, the last one shorter if need be.
    void Step(double seconds);

    double Scaled() const override;
    float ScaledDelta() const override;
    double Unscaled() const override;
    float UnscaledDelta() const override;
    double Real() const override;
    std::uint64_t FrameNumber() const override;
    // The time of day as the device has it, and what Real() counts. For any thread.
    const Ref<IClock>& Clock() const;
    // Waits that end on a worker, for libraries. They go by Clock(), and so by the frames in a stepped run.
    const Ref<IDelays>& Delays() const;
    // At least 0; acts from the next frame.
    float TimeScale() const;
    void SetTimeScale(float scale);
    // While paused, frame times are 0.
    bool IsPaused() const;
    void SetPaused(bool paused);

    // Whether a coroutine waits for a frame or a condition, or for a delay that ends within that time.
    bool IsAwaited(double seconds) const;

    Task<> Delay(double seconds, CancellationToken token, Time time) override;
    Task<> NextFrame(Phase phase, CancellationToken token) override;
    Task<> WaitUntil(std::function<bool()> condition, CancellationToken token) override;

private:
    struct Data;
    std::unique_ptr<Data> _data;
};

}  // namespace Engine
