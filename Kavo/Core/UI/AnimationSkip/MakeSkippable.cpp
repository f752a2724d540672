#include "Kavo/Core/UI/AnimationSkip/MakeSkippable.h"

#include "Kavo/Core/UI/AnimationSkip/AnimationSkipService.h"

namespace Kavo::Core {

namespace {

class SpeedHandler final : public IAnimationSkipHandler {
public:
    explicit SpeedHandler(std::function<void(float)> setSpeed) : _setSpeed(std::move(setSpeed)) {}
    void SkipAnimation(const AnimationSkipConfig& config) override { _setSpeed(config.NextSpeed(_level)); }

private:
    std::function<void(float)> _setSpeed;
    int _level = 0;
};

// Calls `setSpeed` with the new speed whenever the player hurries the animations, until the returned function is called
// or destroyed.
std::function<void()> Register(std::function<void(float)> setSpeed, AnimationSkipConfig config) {
    auto registration = std::make_shared<Subscription>(AnimationSkipService::Current().RegisterHandler(
        std::make_shared<SpeedHandler>(std::move(setSpeed)), std::move(config)));
    return [registration] { registration->Reset(); };
}

// Calls `setSpeed`, a function of the object, with the new speed whenever the player hurries the animations. The object
// is held weakly.
template <class T, class TFunction>
std::function<void()> Register(T* object, TFunction setSpeed, AnimationSkipConfig config) {
    return Register(
        [weak = Weak<T>(Self(object)), setSpeed](float speed) {
            if (auto held = weak.lock()) {
                std::invoke(setSpeed, *held, speed);
            }
        },
        std::move(config));
}

}  // namespace

Tween MakeSkippable(Tween tween, AnimationSkipConfig config) {
    tween.OnKill(Register([tween](float speed) mutable { tween.TimeScale(speed); }, std::move(config)));
    return tween;
}

Ref<TimeScalableDelay> MakeSkippable(Ref<TimeScalableDelay> delay, AnimationSkipConfig config) {
    delay->OnCompleted(Register(
        delay.get(), [](TimeScalableDelay& running, float speed) { running.TimeScale = speed; }, std::move(config)));
    return delay;
}

void MakeSkippable(A2BFlight& flight, AnimationSkipConfig config) {
    flight.AddCompletion(Register(&flight, &A2BFlight::SetSpeedMultiplier, std::move(config)));
}

}  // namespace Kavo::Core
