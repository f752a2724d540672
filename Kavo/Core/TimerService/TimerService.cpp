/*
 * Keeps the running timers and ticks them once a frame from Created() until Dispose(). A timer
 * leaves the list before its TimerEnded is raised, whether its time is over or RemoveTimer() ends
 * it. A handler can therefore start a new timer of the same name and find that one.
 */
#include "Kavo/Core/TimerService/TimerService.h"

#include "Engine/Frames/FrameLoop.h"

namespace Kavo::Core {

void TimerService::Created() {
    _frames = FrameLoop::Current().Add(Stage::Update, this, &TimerService::Tick);
}

void TimerService::Dispose() {
    // Stops the ticks before the timers go. They end silently, without TimerEnded.
    _frames.Reset();
    _timers.clear();
}

Ref<Timer> TimerService::CreateTimer(std::string timerId, TimerType type, std::int64_t seconds) {
    if (Text::Trim(timerId).empty()) {
        ErrorHandler::Report(Errors::TimerService::InvalidTimerIdError,
                             "Could not create Timer: The ID cannot be NullSpace, WhiteSpace or Empty");
        return Make<Timer>();
    }
    if (seconds < 1) {
        ErrorHandler::Report(type == TimerType::Scaled ? Errors::TimerService::ScaledTimerNonPositiveTimeWarning
                                                       : Errors::TimerService::UnscaledTimerNonPositiveTimeWarning,
                             "Tried to start timer with non-positive time.");
        return Make<Timer>();
    }
    // Added at the end, so that GetTimer(), which takes the first match, finds the older of two
    // with the same name.
    return _timers.emplace_back(Make<Timer>(std::move(timerId), type, seconds));
}

Ref<Timer> TimerService::GetTimer(std::string_view timerId) const {
    const auto timer = std::ranges::find(_timers, timerId, [](const Ref<Timer>& each) { return each->TimerId(); });
    return timer == _timers.end() ? nullptr : *timer;
}

void TimerService::RemoveTimer(std::string_view timerId, bool shouldExecuteOnComplete) {
    if (auto timer = GetTimer(timerId)) {
        // ChangeDuration() would report an error for a timer that is already over.
        if (shouldExecuteOnComplete && !timer->HasTimerEnded()) {
            // Handlers of TimerEnded then see a timer with no time left. Without
            // `shouldExecuteOnComplete` it keeps its seconds but is no longer ticked.
            timer->ChangeDuration(0);
        }
        std::erase(_timers, timer);
        if (shouldExecuteOnComplete) {
            timer->TimerEnded.Raise(timer->TimerId());
        }
    }
}

void TimerService::Tick() {
    // Copied, because handlers create and remove timers.
    for (const auto& timer : std::vector(_timers)) {
        RunReporting([&] {
            // A handler of an earlier timer may have removed this one, which is still in the copy.
            // Timers created meanwhile aren't in it and first tick in the next frame.
            if (std::ranges::find(_timers, timer) != _timers.end()) {
                timer->Tick();
                // Nothing is erased if a TimerTicked handler has just removed the timer.
                // RemoveTimer() has then raised TimerEnded itself if it was told to, so it isn't
                // raised twice.
                if (timer->HasTimerEnded() && std::erase(_timers, timer) > 0) {
                    timer->TimerEnded.Raise(timer->TimerId());
                }
            }
        });
    }
}

}  // namespace Kavo::Core
