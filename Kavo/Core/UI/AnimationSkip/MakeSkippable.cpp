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

}  // namespace

Subscription RegisterSkippable(std::function<void(float speed)> setSpeed, AnimationSkipConfig config) {
    return AnimationSkipService::Current().RegisterHandler(std::make_shared<SpeedHandler>(std::move(setSpeed)),
                                                           std::move(config));
}

Tween MakeSkippable(Tween tween, AnimationSkipConfig config) {
    auto registration = std::make_shared<Subscription>(
        RegisterSkippable([tween](float speed) mutable { tween.TimeScale(speed); }, std::move(config)));
    tween.OnKill([registration] { registration->Reset(); });
    return tween;
}

Ref<TimeScalableDelay> MakeSkippable(Ref<TimeScalableDelay> delay, AnimationSkipConfig config) {
    auto registration = std::make_shared<Subscription>(RegisterSkippable(
        [weak = Weak<TimeScalableDelay>(delay)](float speed) {
            if (auto running = weak.lock()) {
                running->TimeScale = speed;
            }
        },
        std::move(config)));
    delay->OnCompleted([registration] { registration->Reset(); });
    return delay;
}

}  // namespace Kavo::Core
