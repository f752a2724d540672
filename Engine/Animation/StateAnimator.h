#pragma once

#include <map>
#include <set>

#include "Base/Event.h"
#include "Engine/Animation/Animations.h"
#include "Engine/Animation/Clip.h"

namespace Engine {

struct AnimatorState {
    float Length = 0;  // 0: the clip's
    Ref<const Engine::Clip> Clip;
    bool Loop = false;
    float Speed = 1;
};
BOOST_DESCRIBE_STRUCT(AnimatorState, (), (Length, Clip, Loop, Speed))

// Happens when `When` is set: a trigger, which it uses up, or a value; with `Is`, when the value is that. Without
// `When` it happens at the end of the state, with `AtEnd` not before.
struct AnimatorTransition {
    std::string From;  // empty: any other state
    std::string To;
    std::string When;
    std::optional<int> Is;
    bool AtEnd = false;
};
BOOST_DESCRIBE_STRUCT(AnimatorTransition, (), (From, To, When, Is, AtEnd))

// { "states": { "Idle": { "length": 1, "loop": true }, "Open": { "clip": "Chest/Open" } },
//   "transitions": [{ "from": "Idle", "to": "Open", "when": "Open" }, { "from": "Open", "to": "Idle" }] }
struct AnimatorGraph {
    std::string Default;  // empty: the first
    OrderedMap<std::string, AnimatorState> States;
    std::vector<AnimatorTransition> Transitions;  // of several that could happen, the first does
};
BOOST_DESCRIBE_STRUCT(AnimatorGraph, (), (Default, States, Transitions))

// Goes through named states, each with a length and perhaps a clip. Transitions happen with the frames, never inside a
// call that sets something, at most one a frame: whoever looks once a frame sees every state. Switching the object off
// takes it back to the default state.
class StateAnimator : public Component, public Animated {
public:
    Ref<const AnimatorGraph> Graph;  // Rebind() after changing it
    float Speed = 1;

    // StateEntered and StateUpdated are raised with the frames. The first frame enters the default state.
    Event<std::string> StateEntered;
    Event<std::string> StateUpdated;

    const std::string& State() const { return _state; }
    // Grows on past 1.
    double NormalizedTime() const { return _length > 0 ? _time / _length : 1; }

    // Stays set until a transition uses it.
    void SetTrigger(const std::string& name) { _triggers.insert(name); }
    void ResetTrigger(const std::string& name) { _triggers.erase(name); }
    // A switch or a whole number; at first all are 0.
    void SetValue(const std::string& name, int value) { _values[name] = value; }
    // Goes to the default state at once, and forgets all triggers and values.
    void Rebind();
    // Plays `clip` in the state of that name, and in each state whose own clip has that name.
    void Replace(const std::string& name, Ref<const Clip> clip);

    // WaitForState() and WaitForStateEnd() check once a frame. They end quietly when cancelled and when the animator is
    // inactive or gone. A name that the graph lacks is an error and ends the wait.
    Task<> WaitForState(std::string name, CancellationToken token = {});
    // Waits for the length of the state, counted from now, or until the state is left. Ends at once if another state is
    // current.
    Task<> WaitForStateEnd(std::string name, CancellationToken token = {});

    void OnEnabled() override;
    void OnDisabled() override;
    bool Animate() override;

private:
    bool Has(const std::string& state) const;
    Task<> WaitUntil(std::function<bool(StateAnimator&)> condition, CancellationToken token);
    void Enter(const std::string& state, double time);
    void Advance(double delta);
    const AnimatorTransition* FindTransition() const;

    std::string _state;
    Ref<const Clip> _clip;
    Ref<const BoundClip> _bound;
    double _length = 0;
    double _time = 0;
    double _calledUpTo = 0;
    std::uint32_t _entries = 0;
    std::uint64_t _startFrame = 0;
    bool _isAnnounced = false;
    bool _isAnimated = false;
    std::map<std::string, int> _values;
    std::set<std::string> _triggers;
    std::map<std::string, Ref<const Clip>> _replacements;

    BOOST_DESCRIBE_CLASS(StateAnimator, (Component), (Graph, Speed), (), ())
};

}  // namespace Engine
