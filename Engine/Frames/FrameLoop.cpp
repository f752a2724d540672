/*
 * Runs frames on the main thread: each one advances the clocks, calls the callbacks stage by stage
 * and ends the coroutine waits that have come due in between. A wait is stored by its kind, as a
 * next frame, a delay or a condition, and the caller gets the task of its completion source, which
 * a frame completes or a token cancels. Lists are taken out of the shared Data before their waits
 * complete, because a coroutine that resumes may add new ones. Once End has run, what still waited
 * is cancelled, and new waits are cancelled from the start.
 */
#include "Engine/Frames/FrameLoop.h"

#include "Base/SteppedClock.h"
#include "Base/SystemClock.h"
#include "Base/ThreadChecks.h"

namespace Engine {

namespace {

// Not owned. The constructor sets it and the destructor clears it, and Current throws while it is
// null.
FrameLoop* currentLoop = nullptr;

// Shared by the loop and the subscription that Add returns. Ending it only marks it; the entry
// leaves its list when a later frame calls TakeAdded.
struct Callback {
    int Rank;
    std::function<void()> Function;
    bool IsRunning = false;
    bool IsEnded = false;

    void Run() {
        IsRunning = true;
        RunReporting(Function);
        IsRunning = false;
        // The callback was ended during its own call, so the release that End put off happens
        // here.
        if (IsEnded) {
            Function = nullptr;
        }
    }
    void End() {
        IsEnded = true;
        // A function that runs must not be destroyed.
        if (!IsRunning) {
            Function = nullptr;
        }
    }
};

// A coroutine's wait. Cancelling may happen on any thread, so it only cancels the source.
struct Wait {
    Ref<CompletionSource<>> Source = std::make_shared<CompletionSource<>>();
    Subscription Cancelling;

    explicit Wait(const CancellationToken& token) {
        if (token.CanBeCancelled()) {
            // The source is captured and not the wait, because waits move when their vector grows
            // or is sorted.
            Cancelling = token.Register([source = Source] { source->TryCancel(); });
        }
    }
    bool IsOver() const { return Source->IsFinished(); }
    // Lets go of the token before the coroutine can resume. A wait that was cancelled earlier
    // stays cancelled.
    void Complete() {
        Cancelling.Reset();
        Source->TryComplete();
    }
};

struct TimedWait : Wait {
    std::int64_t Due;  // in microseconds, so that sums of frame times that should be equal are
    // Counts up over all clocks, so that waits due at the same time end in the order in which they
    // began.
    std::uint64_t Number;

    TimedWait(const CancellationToken& token, std::int64_t due, std::uint64_t number)
        : Wait(token), Due(due), Number(number) {}
    // Turned round on purpose: the heap functions keep the largest element in front, and that has
    // to be the earliest wait. Of two waits due at 300000, number 2 comes before number 3.
    friend bool operator<(const TimedWait& a, const TimedWait& b) {
        return std::tie(a.Due, a.Number) > std::tie(b.Due, b.Number);
    }
};

// 0.1 + 0.2 and 0.3 differ as doubles, but both give 300000. The cap of 1e12 seconds gives 1e18,
// which still fits 64 bits, so an endless delay can't overflow.
std::int64_t Microseconds(double seconds) {
    return std::llround(std::min(seconds, 1e12) * 1e6);
}

// The waits of one clock, the next one first.
class TimedWaits {
public:
    // TakeDue reaches Forgiven, 100 microseconds, past the current time. A wait is therefore made
    // at least 200 long, or one begun during a frame could end in that same frame.
    Task<> Add(double now, double seconds, const CancellationToken& token, std::uint64_t number) {
        // Cancelled waits stay in the list until their time, unless they pile up.
        if (_waits.size() >= _purgeAt) {
            std::erase_if(_waits, [](const TimedWait& wait) { return wait.IsOver(); });
            // Erasing breaks the heap's order, so it is built anew. The next purge comes at twice
            // what is left but not below 64: after 40 live waits, at 80.
            std::make_heap(_waits.begin(), _waits.end());
            _purgeAt = std::max<std::size_t>(64, _waits.size() * 2);
        }
        // Even the shortest wait takes a frame.
        auto due = Microseconds(now + std::max(seconds, 2 * FrameLoop::Forgiven));
        _waits.emplace_back(token, due, number);
        // Taken before push_heap, which may move another wait to the back.
        auto task = _waits.back().Source->Task();
        std::push_heap(_waits.begin(), _waits.end());
        return task;
    }
    // Looks through the whole list and not just at its front, which may be a wait that was
    // cancelled.
    bool HasUntil(double time) const {
        return std::ranges::any_of(_waits, [until = Microseconds(time)](const TimedWait& wait) {
            return wait.Due <= until && !wait.IsOver();
        });
    }
    void TakeDue(double now, std::vector<TimedWait>& due) {
        auto until = Microseconds(now + FrameLoop::Forgiven);
        // The vector may already hold waits of another clock whose Due is a distance; starting
        // here keeps them from being converted twice.
        auto start = due.size();
        while (!_waits.empty() && _waits.front().Due <= until) {
            std::pop_heap(_waits.begin(), _waits.end());
            due.push_back(std::move(_waits.back()));
            _waits.pop_back();
        }
        // Due becomes the distance from now, so that the waits of different clocks can be compared.
        for (auto i = start; i < due.size(); i++) {
            due[i].Due -= Microseconds(now);
        }
    }

private:
    std::vector<TimedWait> _waits;
    std::size_t _purgeAt = 64;
};

struct Condition : Wait {
    std::function<bool()> IsMet;

    Condition(const CancellationToken& token, std::function<bool()> isMet) : Wait(token), IsMet(std::move(isMet)) {}
};

Task<> CancelledTask() {
    CompletionSource<> source;
    source.TryCancel();
    return source.Task();
}

// Counts on EndOfFrame being the last stage, as stages are used as indices into Callbacks.
constexpr std::size_t StageCount = static_cast<std::size_t>(Stage::EndOfFrame) + 1;

}  // namespace

struct FrameLoop::Data {
    Ref<IClock> Clock;
    // Null in real time, else the same object as Clock and Delays.
    Ref<SteppedClock> Stepped;
    Ref<IDelays> Delays;  // those by real time are made at first use, as they take a thread
    double StepTime = 0;  // all seconds stepped so far

    double Scaled = 0;
    double Unscaled = 0;
    float ScaledDelta = 0;
    float UnscaledDelta = 0;
    float Scale = 1;
    std::uint64_t Number = 0;
    bool IsPaused = false;
    bool IsInFrame = false;
    bool IsOver = false;

    // Sorted by rank. Changed only in TakeAdded, before the stages run, so that Run can walk a
    // list while callbacks add or end others.
    std::array<std::vector<Ref<Callback>>, StageCount> Callbacks;
    std::vector<std::pair<Stage, Ref<Callback>>> Added;

    std::uint64_t WaitNumber = 0;
    std::array<TimedWaits, 3> Timed;              // by Time
    std::array<std::vector<Wait>, 3> NextFrames;  // by Phase
    std::vector<Condition> Conditions;

    void TakeAdded() {
        for (auto& callbacks : Callbacks) {
            std::erase_if(callbacks, [](const auto& callback) { return callback->IsEnded; });
        }
        for (auto& [stage, callback] : std::exchange(Added, {})) {
            auto& callbacks = Callbacks[static_cast<std::size_t>(stage)];
            // upper_bound puts a callback behind those of equal rank, which keeps the order of
            // adding: with ranks 0, 0 present, another 0 goes third and a -1 first.
            auto place = std::ranges::upper_bound(callbacks, callback->Rank, {}, &Callback::Rank);
            callbacks.insert(place, std::move(callback));
        }
    }

    // The stepped clock moves on during a pause too, so delays by real time still end then; the
    // scaled and unscaled clocks stand still.
    void AdvanceClocks(double seconds) {
        if (Stepped) {
            // The whole sum is rounded, not each step.
            auto before = Seconds(StepTime);
            StepTime += seconds;
            Stepped->Advance(Seconds(StepTime) - before);
        }
        auto unscaled = IsPaused ? 0 : seconds;
        // The cap comes before the scale and only in real time: a live frame of 2 s adds 1/3 s at
        // scale 1, but the full 2 s to unscaled time.
        auto scaled = (Stepped ? unscaled : std::min(unscaled, 1.0 / 3)) * Scale;
        Unscaled += unscaled;
        Scaled += scaled;
        UnscaledDelta = static_cast<float>(unscaled);
        ScaledDelta = static_cast<float>(scaled);
    }

    void Run(Stage stage) {
        for (const auto& callback : Callbacks[static_cast<std::size_t>(stage)]) {
            // An earlier callback of this frame may have ended this one, which is still in the
            // list.
            if (!callback->IsEnded) {
                callback->Run();
            }
        }
    }

    std::vector<Wait> TakeNextFrames(Phase phase) {
        // Leaves an empty list behind, so a wait asked for from here on belongs to the next turn
        // of its phase.
        return std::exchange(NextFrames[static_cast<std::size_t>(phase)], {});
    }

    static void Complete(std::vector<Wait> waits) {
        for (auto& wait : waits) {
            wait.Complete();
        }
    }

    void EndDueWaits(double real) {
        std::vector<TimedWait> due;
        Timed[static_cast<std::size_t>(Time::Scaled)].TakeDue(Scaled, due);
        Timed[static_cast<std::size_t>(Time::Unscaled)].TakeDue(Unscaled, due);
        Timed[static_cast<std::size_t>(Time::Real)].TakeDue(real, due);
        // With the reversed comparison, b < a sorts the earliest first. At 0.4 s, a wait that was
        // due at 0.2 has -200000 and precedes one due at 0.3 with -100000, whichever clocks they
        // use.
        std::sort(due.begin(), due.end(), [](const TimedWait& a, const TimedWait& b) { return b < a; });
        for (auto& wait : due) {
            wait.Complete();
        }
    }

    // Conditions that are added meanwhile are checked in the next frame.
    void LookAtConditions() {
        std::vector<Condition> kept;
        // A condition or a resumed coroutine may call WaitUntil, which would otherwise grow the
        // vector being walked.
        for (auto& condition : std::exchange(Conditions, {})) {
            if (condition.IsOver()) {
                continue;
            }
            try {
                if (condition.IsMet()) {
                    condition.Complete();
                } else {
                    kept.push_back(std::move(condition));
                }
            } catch (...) {
                // An error in the condition fails the task that waits for it, and the other
                // conditions are still checked.
                condition.Cancelling.Reset();
                condition.Source->TryFail(std::current_exception());
            }
        }
        // Those kept go in front of those added meanwhile, so the order of starting lasts.
        Conditions.insert(Conditions.begin(), std::make_move_iterator(kept.begin()),
                          std::make_move_iterator(kept.end()));
    }
};

FrameLoop::FrameLoop() : _data(std::make_unique<Data>()) {
    MainQueue::Begin();
    _data->Clock = std::make_shared<SystemClock>();
    currentLoop = this;
    SetFrameClock(this);
}

FrameLoop::FrameLoop(Ref<SteppedClock> clock) : FrameLoop() {
    _data->Clock = clock;
    _data->Delays = clock;
    // Moved last, as the two lines above still copy it.
    _data->Stepped = std::move(clock);
}

FrameLoop::~FrameLoop() {
    // Comes first because coroutines that resume here may still need the current loop and the
    // frame clock.
    End();
    SetFrameClock(nullptr);
    currentLoop = nullptr;
}

void FrameLoop::End() {
    if (_data->IsOver) {
        return;
    }
    // Workers may post to the main thread as they finish, so they come before the queue's last
    // run.
    RunReporting([] { Workers::WaitUntilQuiet(); });
    MainQueue::End();
    // Coroutines that go on now may ask for further waits, which have to end at once.
    _data->IsOver = true;
    // Dropping a wait ends its task as cancelled. The list is swapped for an empty one first, so a
    // coroutine that resumes never meets a half-cleared list.
    for (auto& waits : _data->NextFrames) {
        std::exchange(waits, {}).clear();
    }
    std::exchange(_data->Timed, {});
    std::exchange(_data->Conditions, {}).clear();
}

FrameLoop& FrameLoop::Current() {
    if (!currentLoop) {
        throw InvalidOperationError("There is no frame loop.");
    }
    return *currentLoop;
}

Subscription FrameLoop::Add(Stage stage, int rank, std::function<void()> function) {
    auto callback = std::make_shared<Callback>(rank, std::move(function));
    _data->Added.emplace_back(stage, callback);
    // Holds the callback and not the loop, so it can be ended before a frame has taken it in.
    return Subscription([callback = std::move(callback)] { callback->End(); });
}

void FrameLoop::RunFrame(double seconds) {
    auto& data = *_data;
    // An inner frame would change the callback lists while the outer one walks them.
    if (data.IsInFrame || data.IsOver) {
        throw InvalidOperationError(data.IsOver ? "The last frame is over." : "A frame can't run inside another one.");
    }
    data.AdvanceClocks(seconds);
    data.IsInFrame = true;
    data.Number++;
    data.TakeAdded();
    // A wait for the next Update never ends in the frame that it began in.
    auto nextUpdates = data.TakeNextFrames(Phase::Update);

    data.Run(Stage::Input);
    MainQueue::RunPosted();
    data.Run(Stage::Posted);
    data.Run(Stage::Update);
    // Waits for the next Update end first, then delays, then conditions, all after the Update
    // callbacks.
    data.Complete(std::move(nextUpdates));
    data.EndDueWaits(Real());
    data.LookAtConditions();
    data.Run(Stage::Animate);
    // Taken just before the stage: a wait begun in Update ends in this frame, one begun by a
    // LateUpdate callback in the next. The end of the frame works the same way.
    auto nextLateUpdates = data.TakeNextFrames(Phase::LateUpdate);
    data.Run(Stage::LateUpdate);
    data.Complete(std::move(nextLateUpdates));
    data.Run(Stage::Layout);
    if (!data.IsPaused) {
        data.Run(Stage::Draw);
    }
    auto endsOfFrame = data.TakeNextFrames(Phase::EndOfFrame);
    data.Run(Stage::EndOfFrame);
    data.Complete(std::move(endsOfFrame));
    data.IsInFrame = false;
}

void FrameLoop::Step(double seconds) {
    constexpr double Frame = 1.0 / 60;
    // The tolerance keeps a rounding remainder from becoming a frame of its own: 0.1 s gives six
    // frames and not a tiny seventh. Zero or less runs none.
    while (seconds > Frame + Forgiven) {
        RunFrame(Frame);
        seconds -= Frame;
    }
    if (seconds > 0) {
        RunFrame(seconds);
    }
}

double FrameLoop::Scaled() const {
    return _data->Scaled;
}
float FrameLoop::ScaledDelta() const {
    return _data->ScaledDelta;
}
double FrameLoop::Unscaled() const {
    return _data->Unscaled;
}
float FrameLoop::UnscaledDelta() const {
    return _data->UnscaledDelta;
}
// Reads the clock at each call, so in real time it moves on within a frame, unlike the scaled and
// unscaled times.
double FrameLoop::Real() const {
    return ToSeconds(_data->Clock->Elapsed());
}
std::uint64_t FrameLoop::FrameNumber() const {
    return _data->Number;
}
const Ref<IClock>& FrameLoop::Clock() const {
    return _data->Clock;
}
const Ref<IDelays>& FrameLoop::Delays() const {
    if (!_data->Delays) {
        _data->Delays = Make<Base::Delays>();
    }
    return _data->Delays;
}

bool FrameLoop::IsAwaited(double seconds) const {
    const auto& data = *_data;
    const auto isDue = [&](Time time, double now) {
        return data.Timed[static_cast<std::size_t>(time)].HasUntil(now + seconds);
    };
    // Conditions and waits for a frame count whatever `seconds` is, and even cancelled ones do
    // until a frame takes them out.
    return !data.Conditions.empty() ||
           std::ranges::any_of(data.NextFrames, [](const auto& waits) { return !waits.empty(); }) ||
           isDue(Time::Scaled, Scaled()) || isDue(Time::Unscaled, Unscaled()) || isDue(Time::Real, Real());
}

float FrameLoop::TimeScale() const {
    return _data->Scale;
}

// The check is a negated range so that NaN, which fails both comparisons, is refused as well.
void FrameLoop::SetTimeScale(float scale) {
    // At a larger scale, code that catches up with the time since the last frame might take for ever.
    if (!(scale >= 0 && scale <= 100)) {
        throw ArgumentError("scale", "Time runs at 0 to 100 times its speed.");
    }
    _data->Scale = scale;
}

bool FrameLoop::IsPaused() const {
    return _data->IsPaused;
}

void FrameLoop::SetPaused(bool paused) {
    // The clocks notice this in the next frame, but Draw is left out of the current one already if
    // it has yet to come.
    _data->IsPaused = paused;
}

Task<> FrameLoop::Delay(double seconds, CancellationToken token, Time time) {
    ThrowOnOtherThreads();
    // Asked before the length, so a delay of 0 with a cancelled token is cancelled and not ready.
    if (token.IsCancelled() || _data->IsOver) {
        return CancelledTask();
    }
    // Also true for NaN. Such a wait ends at once, without a frame.
    if (!(seconds > 0)) {
        return ReadyTask();
    }
    auto now = time == Time::Scaled ? Scaled() : time == Time::Unscaled ? Unscaled() : Real();
    return _data->Timed[static_cast<std::size_t>(time)].Add(now, seconds, token, ++_data->WaitNumber);
}

Task<> FrameLoop::NextFrame(Phase phase, CancellationToken token) {
    ThrowOnOtherThreads();
    if (token.IsCancelled() || _data->IsOver) {
        return CancelledTask();
    }
    return _data->NextFrames[static_cast<std::size_t>(phase)].emplace_back(token).Source->Task();
}

Task<> FrameLoop::WaitUntil(std::function<bool()> condition, CancellationToken token) {
    ThrowOnOtherThreads();
    if (token.IsCancelled() || _data->IsOver) {
        return CancelledTask();
    }
    // The condition is first asked when a frame gets to it, so the caller waits even if it is true
    // already.
    return _data->Conditions.emplace_back(token, std::move(condition)).Source->Task();
}

}  // namespace Engine
