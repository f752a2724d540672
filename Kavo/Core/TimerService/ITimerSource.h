#pragma once

namespace Kavo::Core {

// Calls back when the server's clock has reached a time.
class ITimerSource {
public:
    virtual ~ITimerSource() = default;

    // Calls `onReached` once, on the main thread, and not before the next frame. Ending the subscription before that
    // calls it off.
    [[nodiscard]] virtual Subscription ScheduleAt(UtcTime deadline, std::function<void()> onReached) = 0;
    // Calls a method of an object when the time has come. The object is held weakly.
    template <class TObject, class TFunction>
        requires std::invocable<TFunction&, TObject*>
    [[nodiscard]] Subscription ScheduleAt(UtcTime deadline, TObject* object, TFunction function) {
        return ScheduleAt(deadline, [weak = Weak<TObject>(Self(object)), function = std::move(function)]() mutable {
            if (auto held = weak.lock()) {
                std::invoke(function, held.get());
            }
        });
    }
};

}  // namespace Kavo::Core
