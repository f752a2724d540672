/*
 * Moves a state machine on by one step a frame: Animate advances the time of the current state,
 * shows its clip, calls the clip's events, and then takes at most one transition. A change of
 * state goes through Enter, which picks the clip and length and counts the entry. Events and
 * listeners can call back into the animator, so the code compares that count, or checks the graph
 * and the active flag again, after they have run. Waiting tasks poll the same fields.
 */
#include "Engine/Animation/StateAnimator.h"

#include "Engine/Console.h"
#include "Engine/Scene/ComponentType.h"

namespace Engine {

COMPONENT(StateAnimator);

bool StateAnimator::Has(const std::string& state) const {
    if (Graph && Graph->States.contains(state)) {
        return true;
    }
    Console::Error(Owner().Path() + " has no state \"" + state + "\".");
    return false;
}

// Runs on switching off as well: the default state is then current at once, but Enter binds no
// clip to an inactive object.
void StateAnimator::Rebind() {
    _triggers.clear();
    _values.clear();
    _isAnnounced = false;
    if (!Graph || Graph->States.empty()) {
        return;
    }
    Enter(Graph->Default.empty() ? Graph->States.begin()->first : Graph->Default, 0);
    if (IsActiveAndEnabled() && !std::exchange(_isAnimated, true)) {
        _startFrame = FrameClockOfProcess().FrameNumber();
        Animations::Current().Add(AnimationRank::State, Self(this));
    }
}

void StateAnimator::Replace(const std::string& name, Ref<const Clip> clip) {
    _replacements[name] = std::move(clip);
}

void StateAnimator::OnEnabled() {
    Rebind();
}

void StateAnimator::OnDisabled() {
    Rebind();
}

void StateAnimator::Enter(const std::string& state, double time) {
    auto found = Graph->States.find(state);
    if (found == Graph->States.end()) {
        Has(state);
        return;
    }
    _state = state;
    _clip = found->second.Clip;
    // Both names are fixed before the loop runs, so the second is that of the state's own clip
    // even after the first has replaced it. A replacement under the clip's name wins over one
    // under the state's.
    for (const auto& name : {state, _clip ? _clip->Name : std::string()}) {
        if (auto replacement = _replacements.find(name); replacement != _replacements.end()) {
            _clip = replacement->second;
        }
    }
    _length = found->second.Length > 0 ? found->second.Length : _clip ? _clip->Duration() : 0;
    _time = time;
    _calledUpTo = -Forgiven;
    _bound = nullptr;
    ++_entries;
    if (_clip && IsActiveAndEnabled()) {
        _bound = std::make_shared<BoundClip>(Owner(), _clip);
        auto bound = _bound;
        bound->Show(static_cast<float>(time));
    }
}

bool StateAnimator::Animate() {
    if (!IsActiveAndEnabled() || !Graph || !Graph->States.contains(_state)) {
        return _isAnimated = false;
    }
    auto& clock = FrameClockOfProcess();
    if (!std::exchange(_isAnnounced, true)) {
        RunReporting([&] { StateEntered.Raise(std::string(_state)); });
    }
    Advance(_startFrame == clock.FrameNumber() ? 0 : clock.ScaledDelta() * Speed);
    if (!IsActiveAndEnabled() || !Graph) {
        return _isAnimated = false;
    }
    if (const auto* transition = FindTransition()) {
        if (!transition->When.empty()) {
            _triggers.erase(transition->When);
        }
        // If the transition came at the end of the state, the next state takes over the time by which the frame went
        // past it.
        const bool isAtEnd = transition->When.empty() || transition->AtEnd;
        // A state of 0.5 s left at 0.55 s hands 0.05 s on to the next.
        Enter(transition->To, isAtEnd ? std::max(0.0, _time - _length) : 0);
        RunReporting([&] { StateEntered.Raise(std::string(_state)); });
    }
    return true;
}

void StateAnimator::Advance(double delta) {
    const auto entry = _entries;
    auto goesOn = [this, entry] { return _entries == entry; };
    const auto& state = Graph->States.at(_state);
    _time += delta * state.Speed;
    if (_clip) {
        const double clipLength = _clip->Duration();
        const bool isLooping = state.Loop && clipLength > 0;
        // With a clip of 0.5 s and a time of 1.2 s, two turns are complete and the clip shows 0.2
        // s.
        const double turns = isLooping ? std::floor((_time + Forgiven) / clipLength) : 0;
        Handle<SceneObject> root(&Owner());
        auto clip = _clip;
        auto bound = _bound;
        bound->Show(static_cast<float>(std::max(0.0, _time - turns * clipLength)));
        const double upTo = _time + Forgiven;
        // Goes through each turn since the last call, so a long frame skips no events. From 0.4 to
        // 1.1 s with a clip of 0.5 s, turn 0 is asked from 0.4, turns 1 and 2 from just below 0.
        for (double turn = isLooping ? std::floor(std::max(0.0, _calledUpTo) / clipLength) : 0; turn <= turns; ++turn) {
            const double start = turn * clipLength;
            BoundClip::CallEvents(root, clip, std::max(_calledUpTo - start, -Forgiven), upTo - start, goesOn);
        }
        // An event has led to another entry; _calledUpTo belongs to that one now.
        if (!goesOn()) {
            return;
        }
        _calledUpTo = upTo;
    }
    RunReporting([&] { StateUpdated.Raise(std::string(_state)); });
}

const AnimatorTransition* StateAnimator::FindTransition() const {
    const bool isAtEnd = _time + Forgiven >= _length;
    for (const auto& transition : Graph->Transitions) {
        // Without From, the current state is left out as a target, or a value that stays set would
        // enter it anew each frame.
        if (transition.From.empty() ? transition.To == _state : transition.From != _state) {
            continue;
        }
        if ((transition.AtEnd || transition.When.empty()) && !isAtEnd) {
            continue;
        }
        auto value = _values.find(transition.When);
        const int number = value == _values.end() ? 0 : value->second;
        if (transition.When.empty() ||
            (transition.Is ? number == *transition.Is : number != 0 || _triggers.contains(transition.When))) {
            return &transition;
        }
    }
    return nullptr;
}

Task<> StateAnimator::WaitUntil(std::function<bool(StateAnimator&)> condition, CancellationToken token) {
    // Holds a handle, not `this`, as the animator can be destroyed during the wait.
    auto isOver = [animator = Handle<StateAnimator>(this), condition = std::move(condition)] {
        return !animator || !animator->IsActiveAndEnabled() || condition(*animator);
    };
    if (!isOver()) {
        co_await Quietly(Animations::Until(isOver, std::move(token)));
    }
}

Task<> StateAnimator::WaitForState(std::string name, CancellationToken token) {
    if (!IsDestroyed() && Has(name)) {
        co_await WaitUntil([name](StateAnimator& animator) { return animator._state == name; }, std::move(token));
    }
}

Task<> StateAnimator::WaitForStateEnd(std::string name, CancellationToken token) {
    if (IsDestroyed() || !Has(name)) {
        co_return;
    }
    const double end = NormalizedTime() + 1;
    const auto entry = _entries;
    co_await WaitUntil(
        [name, end, entry](StateAnimator& animator) {
            // Compared in seconds, so the tolerance is one of time and a state of length 0 ends
            // the wait at once.
            return animator._state != name || animator._entries != entry ||
                   (animator.NormalizedTime() * animator._length + Forgiven >= end * animator._length);
        },
        std::move(token));
}

}  // namespace Engine
