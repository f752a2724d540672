#pragma once

#include "Engine/Animation/Animations.h"
#include "Engine/Animation/Clip.h"

namespace Engine {

// Plays clips on its object and those below. The pose of a clip's first second shows in the frame of Play; at its end
// it stops, keeps its last pose and stands at time 0 again. Switching the object off stops it.
class ClipPlayer : public Component, public Animated {
public:
    // A clip of this player. It keeps its address as long as the player lives.
    class State {
    public:
        double Time = 0;
        float Speed = 1;   // below 0 it plays backwards, calling nothing: set NormalizedTime to 1 first
        float Weight = 1;  // below 1 its pose mixes with what is there

        double Length() const { return _length; }
        double NormalizedTime() const { return _length > 0 ? Time / _length : 0; }
        void SetNormalizedTime(double share) { Time = share * _length; }
        bool IsPlaying() const { return _isPlaying; }

    private:
        friend class ClipPlayer;
        Ref<const Clip> _clip;
        Ref<const BoundClip> _bound;
        double _length = 0;
        double _calledUpTo = 0;
        double _lastTime = 0;
        float _fade = 0;  // seconds until it has its whole weight
        std::uint64_t _startFrame = 0;
        std::uint32_t _run = 0;  // changes with every start and stop
        bool _isPlaying = false;
    };

    OrderedMap<std::string, Ref<const Clip>> Clips;
    std::string Default;  // empty: the first
    bool PlayOnEnable = false;

    // Adds a clip under its own name, unless another is given. If the name is taken, the earlier clip stays.
    void Add(Ref<const Clip> clip, std::string name = {});
    // Null for an unknown name. In all these functions, an empty name means the default clip.
    State* Find(std::string_view name = {});

    // Stops the other clips. A clip that plays already goes on: Stop() first to restart it.
    void Play(std::string_view name = {});
    // Fades the clip in. The others play on until it has its whole weight.
    void CrossFade(std::string_view name, float seconds = 0.3f);
    // Plays the clip when nothing plays any more.
    void Queue(std::string name);
    void Stop();
    bool IsPlaying() const { return !_playing.empty(); }
    bool IsPlaying(std::string_view name);

    // Shows a pose without playing.
    void Sample(std::string_view name, double normalizedTime);
    void ShowFirstFrame(std::string_view name = {}) { Sample(name, 0); }
    void ShowLastFrame(std::string_view name = {}) { Sample(name, 1); }

    // Ends when the clip has stopped, for whatever reason, but not in the frame of the call. Cancelling ends the wait
    // quietly and leaves the clip playing; PlayOrThrow throws instead.
    Task<> PlayAsync(std::string name, CancellationToken token = {});
    Task<> PlayAsync(CancellationToken token = {}) { return PlayAsync("", std::move(token)); }
    Task<> PlayOrThrow(std::string name, CancellationToken token = {});

    void OnEnabled() override;
    void OnDisabled() override;
    bool Animate() override;

private:
    State* FindOrReport(std::string_view name);
    void Begin(State& state);
    void End(State& state);
    void Advance(State& state, double delta);

    OrderedMap<std::string, State> _states;  // of the clips that were asked for
    std::vector<State*> _playing;
    std::vector<std::string> _queue;
    bool _isAnimated = false;

    BOOST_DESCRIBE_CLASS(ClipPlayer, (Component), (Clips, Default, PlayOnEnable), (), ())
};

}  // namespace Engine
