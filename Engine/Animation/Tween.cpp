/*
 * Runs tweens: a value tween mixes channels between a start and an end and writes them, and a
 * sequence moves other tweens and calls along one timeline. Handles share one state, which gets
 * its time from Animate or from the sequence that holds it. Seek sets the time and calls MoveTo,
 * then the Step and perhaps the Complete callbacks; Kill ends the tween and wakes those who wait.
 * Callbacks may seek, kill or drop the tween meanwhile, so methods hold a reference to it, count
 * running calls and compare seek numbers.
 */
#include "Engine/Animation/Tween.h"

#include <list>

#include "Engine/Animation/Animations.h"

namespace Engine {

namespace Detail {

enum class TweenMoment : std::uint8_t { Step, Complete, Kill };

// The state that all handles of a tween share. A tween in a sequence is moved by the sequence, all others by the
// frames.
class TweenState : public Animated, public std::enable_shared_from_this<TweenState> {
public:
    TweenTarget Target;              // what it acts on
    std::vector<TweenTarget> Links;  // the tween also ends when one of these is destroyed
    Easing Ease;
    double Delay = 0;
    int Loops = 1;
    bool IsYoyo = false;
    bool IsUnscaled = false;
    bool IsPaused = false;
    bool IsInSequence = false;
    float Speed = 1;
    // Time counts from the frame after this one.
    std::uint64_t StartFrame = FrameClockOfProcess().FrameNumber();

    bool IsAlive() const { return _isAlive; }
    bool HasRun() const { return _hasRun; }
    // A negative number of loops means for ever. A cycle of 0 gives 0 even then, so such a tween
    // ends at once instead of never.
    double Length() const {
        double cycle = Cycle();
        return cycle <= 0 ? 0 : Loops < 0 ? std::numeric_limits<double>::infinity() : cycle * Loops;
    }
    double Total() const { return Delay + Length(); }
    double Position() const { return std::max(0.0, _time - Delay); }

    // Ignored after the end: the callback would never run, and what it captures would be held for
    // as long as the state.
    void AddCallback(TweenMoment moment, std::function<void()> callback) {
        if (_isAlive) {
            _callbacks.push_back({moment, std::move(callback)});
        }
    }

    bool Animate() override {
        if (IsInSequence || !_isAlive) {
            return false;
        }
        auto& clock = FrameClockOfProcess();
        // The targets are looked at first, so a paused tween ends with them too. A paused one
        // stays in the list, as the result is only whether it is alive.
        if (!EndWithTargets() && !IsPaused && clock.FrameNumber() != StartFrame) {
            SeekAndEnd(_time + (IsUnscaled ? clock.UnscaledDelta() : clock.ScaledDelta()) * Speed);
        }
        return _isAlive;
    }

    // Unlike the check in each frame, this also catches an object that is still there but about to
    // end.
    void EndWithObjects() override {
        Visit([](TweenState& tween) {
            if (tween.Target.IsEnding() || std::ranges::any_of(tween.Links, &TweenTarget::IsEnding)) {
                tween.Kill(Tween::Ending::Stay);
            }
        });
    }

    // Ends without callbacks. Marking the tween as dead under Busy makes it release what they
    // captured once no call runs any more, and whoever waits is cancelled.
    void Abandon() override {
        auto self = shared_from_this();
        Visit([](TweenState& tween) {
            Busy busy(tween);
            tween._isAlive = false;
            if (tween._ended) {
                tween._ended->TryCancel();
            }
        });
    }

    // Calls the function with this tween and with all that a sequence holds.
    virtual void Visit(const std::function<void(TweenState&)>& function) { function(*this); }

    // `time` includes the delay.
    void SeekAndEnd(double time) {
        auto self = shared_from_this();
        Seek(time);
        if (_isComplete) {
            Kill(Tween::Ending::Stay);
        }
    }

    void Seek(double time) {
        auto self = shared_from_this();
        Busy busy(*this);
        if (!_isAlive || EndWithTargets()) {
            return;
        }
        const double total = Total();
        time = std::clamp(time, 0.0, total);
        // Snaps to the exact end, because the completion below compares with ==, which a sum of
        // frame times would miss.
        if (total - time < Forgiven) {
            time = total;
        }
        _time = time;
        // Before the first run the delay shows nothing and no start value is read. Once it has
        // run, going back into the delay shows the start.
        if (time + Forgiven < Delay && !_hasRun) {
            return;
        }
        _hasRun = true;
        // A callback may move or end the tween; then that move counts.
        const auto seek = ++_seeks;
        MoveTo(std::max(0.0, time - Delay));
        if (!IsCurrent(seek)) {
            return;
        }
        Run(TweenMoment::Step);
        // Complete runs when the end is reached, not while the tween stays there; seeking back
        // arms it again.
        if (IsCurrent(seek) && !std::exchange(_isComplete, time == total) && _isComplete) {
            Run(TweenMoment::Complete);
        }
    }

    // Goes back to before the start, without callbacks.
    void Rewind() {
        if (_isAlive && _hasRun) {
            Reset();
            _time = 0;
            _isComplete = false;
        }
    }

    void Kill(Tween::Ending ending) {
        auto self = shared_from_this();
        if (!_isAlive) {
            return;
        }
        // Jumps to the end first, with its callbacks. One that loops for ever has no end to jump
        // to and stops where it is.
        if (ending == Tween::Complete && std::isfinite(Total()) && !_isComplete) {
            if (std::exchange(_isEnding, true)) {
                return;  // a callback of the jump to the end has called this; the jump goes on
            }
            Seek(Total());
            if (!_isAlive) {
                return;
            }
        }
        // Set before the callbacks run, so a Kill from one of them does nothing.
        _isAlive = false;
        {
            Busy busy(*this);
            KillInner();
            Run(TweenMoment::Kill);
        }
        if (_ended) {
            Animations::Current().Complete(std::move(*_ended));
        }
    }

    Task<> Ended() {
        if (!_isAlive) {
            return ReadyTask();
        }
        if (!_ended) {
            _ended.emplace();
        }
        return _ended->Task();
    }

protected:
    // Counts the running calls. When the tween has ended and none runs any more, it releases what the callbacks
    // captured.
    class Busy {
    public:
        explicit Busy(TweenState& tween) : _tween(tween) { ++_tween._busy; }
        ~Busy() {
            if (--_tween._busy == 0 && !_tween._isAlive) {
                // Taken out first: destroying captures can run code that comes back to this tween.
                auto callbacks = std::exchange(_tween._callbacks, {});
                _tween.Release();
            }
        }

    private:
        TweenState& _tween;
    };

    struct LoopPlace {
        int Loop;
        double At;  // seconds within the loop, from where it begins
    };

    virtual double Cycle() const = 0;
    // Shows the state at that second after the delay.
    virtual void MoveTo(double at) = 0;
    virtual void Reset() = 0;
    virtual void Release() = 0;
    virtual void KillInner() {}

    bool IsCurrent(std::uint32_t seek) const { return _isAlive && seek == _seeks; }
    std::uint32_t CurrentSeek() const { return _seeks; }
    bool IsBackwards(int loop) const { return IsYoyo && loop % 2 == 1; }

    LoopPlace PlaceOf(double at) const {
        const double cycle = Cycle();
        if (cycle <= 0) {
            return {std::max(0, Loops - 1), 0};
        }
        // With a cycle of 2 s, 5 s lies in loop 2 at 1 s. The small addition keeps a rounding
        // error from falling back into the previous loop, and the limit keeps the cast within int.
        int loop = static_cast<int>(std::min(at / cycle + 1e-9, 1e9));
        if (Loops > 0) {
            // The last loop keeps its end: 3 loops of 2 s give loop 2 at 2 s after 6 s, not the
            // start of a fourth.
            loop = std::min(loop, Loops - 1);
        }
        return {loop, std::clamp(at - loop * cycle, 0.0, cycle)};
    }

private:
    struct Callback {
        TweenMoment Moment;
        std::function<void()> Function;
    };

    bool EndWithTargets() {
        if (!Target.IsGone() && std::ranges::none_of(Links, &TweenTarget::IsGone)) {
            return false;
        }
        Kill(Tween::Ending::Stay);
        return true;
    }

    void Run(TweenMoment moment) {
        // Callbacks added on the way go to the back of the list and still get their turn. If one
        // ends the tween, the rest of that moment are left out, except at Kill, where it has ended
        // already.
        for (auto& callback : _callbacks) {
            if (callback.Moment != moment) {
                continue;
            }
            RunReporting(callback.Function);
            if (!_isAlive && moment != TweenMoment::Kill) {
                return;
            }
        }
    }

    double _time = 0;
    std::list<Callback> _callbacks;  // a callback may add others
    std::optional<CompletionSource<>> _ended;
    std::uint32_t _seeks = 0;
    int _busy = 0;
    bool _isAlive = true;
    bool _hasRun = false;
    bool _isComplete = false;
    bool _isEnding = false;
};

class ValueTween final : public TweenState {
public:
    double Seconds = 0;
    std::function<Channels()> Read;
    std::function<void(const Channels&)> Write;
    std::optional<Channels> Start;
    Channels End{};
    bool IsRelative = false;
    std::vector<Channels> Swings;  // offsets from the start, one after the other

    void Show(const Channels& value) {
        auto self = shared_from_this();
        // Keeps Write alive while it runs, as it may kill the tween itself.
        Busy busy(*this);
        // Held during the call, which may release the target's last owner.
        auto target = Target.Thing.lock();
        if (Target.IsGone() || !Try([&] { Write(value); })) {
            Kill(Tween::Ending::Stay);
        }
    }

protected:
    double Cycle() const override { return Seconds; }

    void MoveTo(double at) override {
        // Reads the start at the first move, after any delay, so it begins from what the target
        // shows by then.
        if (!Start && !Try([&] { Start = Read(); })) {
            Kill(Tween::Ending::Stay);
            return;
        }
        // Added once: from 5 with End 3 it goes to 8, and further loops use 8 again.
        if (std::exchange(IsRelative, false)) {
            End = Add(*Start, End);
        }
        auto [loop, position] = PlaceOf(at);
        double share = Seconds <= 0 ? 1 : position / Seconds;
        // On the way back 0.25 of the time shows the value of 0.75, so the ease runs mirrored.
        Show(ValueAt(static_cast<float>(IsBackwards(loop) ? 1 - share : share)));
    }

    void Reset() override {
        // Start is kept, so a repeat begins from the same value rather than from what is shown
        // then.
        if (Start) {
            Show(*Start);
        }
    }

    void Release() override {
        auto read = std::exchange(Read, nullptr);
        auto write = std::exchange(Write, nullptr);
    }

private:
    // Returns false after an error, which is reported.
    template <class TFunction>
    static bool Try(TFunction function) {
        bool isDone = false;
        RunReporting([&] {
            function();
            isDone = true;
        });
        return isDone;
    }

    static Channels Add(const Channels& a, const Channels& b) {
        return {a[0] + b[0], a[1] + b[1], a[2] + b[2], a[3] + b[3]};
    }

    static Channels Mix(const Channels& from, const Channels& to, double share) {
        // Named eases reach their end to within a rounding error; the value shall be exact there.
        if (std::abs(share - 1) < 1e-6) {
            return to;
        }
        Channels mixed;
        for (std::size_t index = 0; index < mixed.size(); ++index) {
            mixed[index] = from[index] + (to[index] - from[index]) * share;
        }
        return mixed;
    }

    Channels ValueAt(float share) const {
        if (Swings.empty()) {
            return Mix(*Start, End, Evaluate(Ease, share));
        }
        // With 4 swings a share of 0.6 gives 2.4: swing 2, from the second offset to the third,
        // eased at 0.4. At 1 the place is 4, which stays in the last swing with a share of 1.
        float place = share * static_cast<float>(Swings.size());
        auto swing = std::min(static_cast<std::size_t>(place), Swings.size() - 1);
        const auto& from = swing == 0 ? Channels{} : Swings[swing - 1];
        return Add(*Start, Mix(from, Swings[swing], Evaluate(Ease, place - static_cast<float>(swing))));
    }
};

class SequenceState final : public TweenState {
public:
    void Insert(double at, Ref<TweenState> tween) {
        // An empty or ended tween, or one that already has a place in a sequence, is left out
        // without an error.
        if (!tween || !tween->IsAlive() || tween->IsInSequence) {
            return;
        }
        // Taken now: a delay or number of loops set on the tween later doesn't move what follows.
        const double length = tween->Total();
        if (!std::isfinite(length)) {
            throw ArgumentError("tween", "One that loops for ever has no place in a sequence.");
        }
        // From now on its own Animate returns false, which takes it out of the frames.
        tween->IsInSequence = true;
        Insert({.At = at, .End = at + length, .Tween = std::move(tween)});
    }
    // Begins with what was appended last. After a 1 s tween at 0, joining one of 2 s puts it at 0
    // too, and the next append begins at 2.
    void Join(Ref<TweenState> tween) { Insert(_lastAppended, std::move(tween)); }
    void Append(Ref<TweenState> tween) {
        _lastAppended = _length;
        Insert(_length, std::move(tween));
    }
    void Append(std::function<void()> call) {
        _lastAppended = _length;
        Insert({.At = _length, .End = _length, .Call = std::move(call)});
    }
    void Append(double pause) {
        // A Join after a pause begins together with the pause.
        _lastAppended = _length;
        _length += pause;
    }

    void Visit(const std::function<void(TweenState&)>& function) override {
        auto self = shared_from_this();
        // The function may kill this sequence; Busy keeps the items from being released while the
        // loop goes through them.
        Busy busy(*this);
        for (const auto& item : _items) {
            if (item.Tween) {
                item.Tween->Visit(function);
            }
        }
        function(*this);
    }

protected:
    double Cycle() const override { return _length; }

    void MoveTo(double at) override {
        const auto seek = CurrentSeek();
        auto [loop, position] = PlaceOf(at);
        // Back to an earlier loop goes there directly, without playing the loops between
        // backwards.
        _loop = std::min(_loop, loop);
        // Each loop passed is played to its end. With a length of 1 and no Yoyo, going from 0.8 to
        // 2.3 sweeps to 1, then twice from the start: to 1 and to 0.3.
        while (_loop < loop) {
            Sweep(IsBackwards(_loop) ? 0 : _length);
            if (!IsCurrent(seek)) {
                return;
            }
            ++_loop;
            Turn();
        }
        Sweep(IsBackwards(loop) ? _length - position : position);
    }

    void Reset() override {
        // Backwards, so that when several tweens act on one value, the start of the earliest is
        // written last and stays.
        for (auto item = _items.rbegin(); item != _items.rend(); ++item) {
            if (item->Tween) {
                item->Tween->Rewind();
            }
            item->Is = Place::Before;
        }
        _position = 0;
        _loop = 0;
    }

    void Release() override { auto items = std::exchange(_items, {}); }

    void KillInner() override {
        for (const auto& item : _items) {
            if (item.Tween) {
                item.Tween->Kill(Tween::Ending::Stay);
            }
        }
    }

private:
    enum class Place : std::uint8_t { Before, Within, After };
    struct Item {
        double At = 0;
        double End = 0;
        Ref<TweenState> Tween;
        std::function<void()> Call;
        Place Is = Place::Before;
    };

    void Insert(Item item) {
        if (HasRun()) {
            throw InvalidOperationError("A sequence that runs can't be changed.");
        }
        _length = std::max(_length, item.End);
        // After those with the same time, so items that begin together run forwards in the order
        // they were added.
        _items.insert(std::ranges::upper_bound(_items, item.At, {}, &Item::At), std::move(item));
    }

    // Moves to that time through everything in between, in order: it stops at every begin and end on the way.
    void Sweep(double to) {
        const auto seek = CurrentSeek();
        const bool isForward = to >= _position;
        for (bool isThere = false; !isThere;) {
            // Finds the nearest begin or end on the way. From 0.5 to 1.7 with tweens at 0 to 1 and
            // 1 to 2 it stops at 1, so the first is finished before the second reads its start.
            double at = to;
            for (const auto& item : _items) {
                for (double edge : {item.At, item.End}) {
                    if (isForward ? edge > _position && edge < at : edge < _position && edge > at) {
                        at = edge;
                    }
                }
            }
            isThere = at == to;
            _position = at;
            for (std::size_t index = 0; index < _items.size(); ++index) {
                Move(_items[isForward ? index : _items.size() - 1 - index], isForward);
                if (!IsCurrent(seek)) {
                    return;
                }
            }
        }
    }

    void Move(Item& item, bool isForward) {
        // Passes over items not reached yet and those this direction has already left behind, so a
        // call runs once each way.
        if (isForward ? item.Is == Place::After || item.At > _position + Forgiven
                      : item.Is == Place::Before || item.End < _position - Forgiven) {
            return;
        }
        if (isForward) {
            item.Is = _position + Forgiven >= item.End ? Place::After : Place::Within;
        } else {
            item.Is = _position - Forgiven <= item.At ? Place::Before : Place::Within;
        }
        if (item.Tween) {
            // Seek, not SeekAndEnd: a finished inner tween has to stay alive for the next loop or
            // the way back.
            item.Tween->Seek(item.Is == Place::After    ? item.End - item.At
                             : item.Is == Place::Before ? 0
                                                        : _position - item.At);
            return;
        }
        RunReporting(item.Call);
    }

    // Prepares the items for the next loop.
    void Turn() {
        if (!IsYoyo) {
            const int loop = _loop;
            Reset();
            _loop = loop;
            return;
        }
        // A call at the turning point has run on the way there, and must not run again on the way back.
        for (auto& item : _items) {
            if (item.Call && item.At == _position) {
                // After the way forward a call at the end is After; as Before, the way back passes
                // over it. At the start it is the other way round.
                item.Is = item.Is == Place::After ? Place::Before : Place::After;
            }
        }
    }

    std::vector<Item> _items;  // sorted by where they begin
    double _length = 0;
    double _lastAppended = 0;
    double _position = 0;
    int _loop = 0;
};

TweenTarget::TweenTarget(const Object& object) : Thing(object.weak_from_this()), Address(&object) {}

TweenTarget::TweenTarget(const SceneObject& object)
    : Thing(object.weak_from_this()), Address(&object), Life(object.Life()), Holder(&object) {}

TweenTarget::TweenTarget(const Component& component)
    : Thing(component.weak_from_this()), Address(&component), Life(component.Life()), Holder(&component.Owner()) {}

bool TweenTarget::IsEnding() const {
    return IsGone() || (Holder && Holder->IsEnding());
}

}  // namespace Detail

using Detail::Channels;
using Detail::TweenMoment;
using Detail::ValueTween;

Tween Tween::Create(Detail::TweenTarget target, double seconds, Getter getter, Channels to, Setter setter) {
    auto state = std::make_shared<ValueTween>();
    state->Target = std::move(target);
    state->Seconds = seconds;
    state->Read = std::move(getter);
    state->Write = std::move(setter);
    state->End = to;
    Animations::Current().Add(AnimationRank::Tween, state);
    return Tween(std::move(state));
}

Tween Tween::Create(Detail::TweenTarget target, double seconds, Channels from, Channels to, Setter setter) {
    auto tween = Create(std::move(target), seconds, nullptr, to, std::move(setter));
    static_cast<ValueTween&>(tween.State()).Start = from;
    return tween;
}

Detail::TweenState& Tween::State() const {
    if (!_state) {
        throw InvalidOperationError("There is no tween to change.");
    }
    return *_state;
}

Tween& Tween::Eased(Easing easing) {
    State().Ease = std::move(easing);
    return *this;
}

Tween& Tween::StartFrom(Channels value, bool isNumber) {
    auto* tween = dynamic_cast<ValueTween*>(&State());
    if (!tween) {
        throw InvalidOperationError("A sequence has no start value.");
    }
    if (isNumber) {
        // One number fills all channels, so 0 as the start of a scale means 0 on each axis.
        value.fill(value[0]);
    }
    if (tween->IsAlive()) {
        // Shown at once, so the target doesn't keep its old value during a delay.
        tween->Start = value;
        tween->Show(value);
    }
    return *this;
}

Tween& Tween::Swing(std::vector<Vector3> offsets) {
    for (auto offset : offsets) {
        static_cast<ValueTween&>(State()).Swings.push_back(Detail::ToChannels(offset));
    }
    return *this;
}

Tween& Tween::Relative() {
    if (auto* tween = dynamic_cast<ValueTween*>(&State())) {
        tween->IsRelative = true;
    }
    return *this;
}

Tween& Tween::Delay(double seconds) {
    State().Delay = std::max(0.0, seconds);
    return *this;
}

Tween& Tween::Loops(int count, Looping looping) {
    State().Loops = count == Forever ? Forever : std::max(1, count);
    State().IsYoyo = looping == Yoyo;
    return *this;
}

Tween& Tween::Unscaled() {
    State().IsUnscaled = true;
    return *this;
}

Tween& Tween::Play() {
    if (std::exchange(State().IsPaused, false)) {
        // The frame in which it goes on doesn't count, just as after its creation.
        State().StartFrame = FrameClockOfProcess().FrameNumber();
    }
    return *this;
}

Tween& Tween::Pause() {
    State().IsPaused = true;
    return *this;
}

Tween& Tween::GoTo(double seconds) {
    // Counted without the delay, and across loops. Reaching the end this way also ends the tween,
    // even a paused one.
    State().SeekAndEnd(State().Delay + std::max(0.0, seconds));
    return *this;
}

Tween& Tween::TimeScale(float scale) {
    State().Speed = std::max(0.0f, scale);
    return *this;
}

float Tween::TimeScale() const {
    return State().Speed;
}

Tween& Tween::LinkTo(const Handle<SceneObject>& object) {
    State().Links.emplace_back(*object);
    return *this;
}

Tween& Tween::LinkTo(const Component* component) {
    return LinkTo(Handle<SceneObject>(&component->Owner()));
}

Tween& Tween::OnStep(std::function<void()> callback) {
    State().AddCallback(TweenMoment::Step, std::move(callback));
    return *this;
}

Tween& Tween::OnComplete(std::function<void()> callback) {
    State().AddCallback(TweenMoment::Complete, std::move(callback));
    return *this;
}

Tween& Tween::OnKill(std::function<void()> callback) {
    State().AddCallback(TweenMoment::Kill, std::move(callback));
    return *this;
}

void Tween::Kill(Ending ending) {
    // The copy keeps the state while callbacks run, which may clear this handle. Without a state,
    // unlike in the setters, nothing happens.
    if (auto state = _state) {
        state->Kill(ending);
    }
}

void Tween::KillAll(const Object* target, Ending ending) {
    if (!target) {
        return;
    }
    for (const auto& animated : Animations::Current().All(AnimationRank::Tween)) {
        static_cast<Detail::TweenState&>(*animated).Visit([&](Detail::TweenState& tween) {
            // Holder also matches the tweens on components of the given object. A match inside a
            // sequence ends alone; the sequence goes on.
            if (tween.Target.Address == target || tween.Target.Holder == target) {
                tween.Kill(ending);
            }
        });
    }
}

bool Tween::IsAlive() const {
    return _state && _state->IsAlive();
}

bool Tween::IsPlaying() const {
    return IsAlive() && !_state->IsPaused;
}

double Tween::Length() const {
    return _state ? _state->Length() : 0;
}

double Tween::Position() const {
    return _state ? _state->Position() : 0;
}

namespace {

enum class OnCancelled : std::uint8_t { KillAndThrow, Kill, Throw };

Task<> WaitForEnd(Ref<Detail::TweenState> state, CancellationToken token, OnCancelled reaction) {
    if (!state) {
        token.ThrowIfCancelled();
        co_return;
    }
    if (reaction == OnCancelled::Throw) {
        // The tween runs on when the wait is cancelled.
        co_return co_await Attached(state->Ended(), token);
    }
    // This also kills the tween if the token is cancelled already.
    auto killing = token.Register([state] { state->Kill(Tween::Ending::Stay); });
    token.ThrowIfCancelled();
    co_await state->Ended();
    // Cancelling has killed the tween, which ends the wait as usual; the caller learns of it here.
    if (reaction == OnCancelled::KillAndThrow) {
        token.ThrowIfCancelled();
    }
}

}  // namespace

Task<> Tween::Done(CancellationToken token) const {
    return WaitForEnd(_state, std::move(token), OnCancelled::KillAndThrow);
}

Task<> Tween::DoneQuietly(CancellationToken token) const {
    return WaitForEnd(_state, std::move(token), OnCancelled::Kill);
}

Task<> Tween::Watch(CancellationToken token) const {
    return WaitForEnd(_state, std::move(token), OnCancelled::Throw);
}

Sequence::Sequence() : Tween(std::make_shared<Detail::SequenceState>()) {
    Animations::Current().Add(AnimationRank::Tween, _state);
}

Detail::SequenceState& Sequence::State() const {
    return static_cast<Detail::SequenceState&>(Tween::State());
}

Sequence& Sequence::Append(const Tween& tween) {
    State().Append(tween._state);
    return *this;
}

Sequence& Sequence::Join(const Tween& tween) {
    State().Join(tween._state);
    return *this;
}

Sequence& Sequence::Insert(double at, const Tween& tween) {
    State().Insert(std::max(0.0, at), tween._state);
    return *this;
}

Sequence& Sequence::Interval(double seconds) {
    // A negative pause would make the sequence shorter, so it counts as 0.
    State().Append(std::max(0.0, seconds));
    return *this;
}

Sequence& Sequence::Call(std::function<void()> function) {
    State().Append(std::move(function));
    return *this;
}

}  // namespace Engine
