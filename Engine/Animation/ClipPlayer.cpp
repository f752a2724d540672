/*
 * Plays named clips by moving their time with the frames, showing the pose and calling the events
 * passed on the way. Starting a clip binds it to the objects, registers the player with the
 * scene's animations and shows the pose at once; from then on Animate() advances it until nothing
 * plays. Events can call back into the player and stop or restart clips, so loops run over copies
 * and a run number tells whether a clip is still in the same run.
 */
#include "Engine/Animation/ClipPlayer.h"

#include "Engine/Console.h"
#include "Engine/Scene/ComponentType.h"

namespace Engine {

COMPONENT(ClipPlayer);

void ClipPlayer::Add(Ref<const Clip> clip, std::string name) {
    if (name.empty()) {
        name = clip->Name;
    }
    Clips.try_emplace(std::move(name), std::move(clip));
}

ClipPlayer::State* ClipPlayer::Find(std::string_view name) {
    // A given name comes first, then Default, then the first clip.
    auto clip = !name.empty() ? Clips.find(name) : Default.empty() ? Clips.begin() : Clips.find(Default);
    if (clip == Clips.end() || !clip->second) {
        return nullptr;
    }
    auto& state = _states[clip->first];
    // A clip exchanged under the same name is taken over only while the old one rests, so a run
    // keeps its length and binding to the end.
    if (state._clip != clip->second && !state._isPlaying) {
        state._clip = clip->second;
        state._length = clip->second->Duration();
        state._bound = nullptr;
    }
    return &state;
}

ClipPlayer::State* ClipPlayer::FindOrReport(std::string_view name) {
    auto* state = Find(name);
    if (!state) {
        Console::Error(Owner().Path() + " has no clip \"" + std::string(name) + "\".");
    }
    return state;
}

void ClipPlayer::Play(std::string_view name) {
    auto* state = FindOrReport(name);
    if (!state || !IsActiveAndEnabled()) {
        return;
    }
    _queue.clear();
    // End() erases from _playing, so this loops over a copy.
    for (auto* other : std::vector(_playing)) {
        if (other != state) {
            End(*other);
        }
    }
    if (!state->_isPlaying) {
        Begin(*state);
    }
}

void ClipPlayer::CrossFade(std::string_view name, float seconds) {
    auto* state = FindOrReport(name);
    if (!state || !IsActiveAndEnabled() || state->_isPlaying) {
        return;
    }
    // With nothing to fade from, the clip starts at its present weight.
    if (seconds <= 0 || _playing.empty()) {
        Play(name);
        return;
    }
    _queue.clear();
    state->_fade = seconds;
    // Set before Begin(), which shows the pose with this weight right away.
    state->Weight = 0;
    Begin(*state);
}

void ClipPlayer::Queue(std::string name) {
    if (_playing.empty()) {
        Play(name);
    } else if (FindOrReport(name)) {
        _queue.push_back(std::move(name));
    }
}

void ClipPlayer::Stop() {
    _queue.clear();
    for (auto* state : std::vector(_playing)) {
        End(*state);
    }
}

bool ClipPlayer::IsPlaying(std::string_view name) {
    auto* state = Find(name);
    return state && state->_isPlaying;
}

void ClipPlayer::Sample(std::string_view name, double normalizedTime) {
    if (auto* state = FindOrReport(name)) {
        if (!state->_bound) {
            state->_bound = std::make_shared<BoundClip>(Owner(), state->_clip);
        }
        // Holds the binding while it shows, because a component told of the pose may start the
        // clip and replace it.
        auto bound = state->_bound;
        bound->Show(static_cast<float>(normalizedTime * state->_length));
    }
}

Task<> ClipPlayer::PlayAsync(std::string name, CancellationToken token) {
    co_await Quietly(PlayOrThrow(std::move(name), std::move(token)));
}

Task<> ClipPlayer::PlayOrThrow(std::string name, CancellationToken token) {
    token.ThrowIfCancelled();
    Play(name);
    // The player may be destroyed during the wait; the handle then turns empty and the wait ends.
    Handle<ClipPlayer> player(this);
    co_await Animations::Until([player, name] { return !player || !player->IsPlaying(name); }, token);
}

void ClipPlayer::OnEnabled() {
    if (PlayOnEnable && Find()) {
        Play();
    }
}

void ClipPlayer::OnDisabled() {
    Stop();
}

void ClipPlayer::Begin(State& state) {
    state._isPlaying = true;
    // Lets an Advance() that is still under way notice that its run is over.
    ++state._run;
    state._startFrame = FrameClockOfProcess().FrameNumber();
    state._lastTime = state.Time;
    // Begins a little earlier, so that an event right at the start is called as well.
    state._calledUpTo = state.Time - Forgiven;
    // The targets are looked for anew each time, because the objects below may have changed.
    state._bound = std::make_shared<BoundClip>(Owner(), state._clip);
    _playing.push_back(&state);
    if (!std::exchange(_isAnimated, true)) {
        Animations::Current().Add(AnimationRank::Clip, Self(this));
    }
    // Shows now, whatever part of the frame this is, and again after this frame's tweens.
    auto bound = state._bound;
    bound->Show(static_cast<float>(state.Time), state.Weight);
}

void ClipPlayer::End(State& state) {
    state._isPlaying = false;
    ++state._run;
    state.Time = 0;
    // A fade that is cut off would leave a partial weight for the next Play(). A weight set
    // without a fade stays.
    if (std::exchange(state._fade, 0.0f) > 0) {
        state.Weight = 1;
    }
    std::erase(_playing, &state);
}

bool ClipPlayer::Animate() {
    auto& clock = FrameClockOfProcess();
    for (auto* state : std::vector(_playing)) {
        // A clip earlier in the copy may have ended this one through an event or a finished fade.
        if (state->_isPlaying) {
            // No time passes in the frame of the start, so the first pose isn't skipped.
            Advance(*state, state->_startFrame == clock.FrameNumber() ? 0 : clock.ScaledDelta());
        }
    }
    if (_playing.empty() && !_queue.empty()) {
        // Play() clears the queue, so it is taken out first and the rest is put back afterwards.
        auto queue = std::exchange(_queue, {});
        Play(queue.front());
        _queue.assign(queue.begin() + 1, queue.end());
    }
    // Answering false takes the player off the list; the cleared flag makes the next Begin() add
    // it again.
    return _isAnimated = !_playing.empty();
}

void ClipPlayer::Advance(State& state, double delta) {
    const auto run = state._run;
    auto goesOn = [&state, run] { return state._run == run; };
    const double length = state._length;
    const bool isForward = state.Speed >= 0;
    const bool isLooping = state._clip->Loop && length > 0;

    if (state.Time != state._lastTime) {
        state._calledUpTo = state.Time;  // the time was set from outside: events in between aren't called
    }
    if (state._fade > 0) {
        // With a fade of 0.3 seconds, a frame of 0.1 adds a third of the weight.
        state.Weight += static_cast<float>(delta) / state._fade;
        if (state.Weight >= 1) {
            state.Weight = 1;
            state._fade = 0;
            for (auto* other : std::vector(_playing)) {
                if (other != &state) {
                    End(*other);
                }
            }
        }
    }

    const double time = state.Time + delta * state.Speed;
    // With a length of 1, 0.99995 already counts as the end. Backwards, some time must have
    // passed, or a clip standing at 0 would end in the frame of its start.
    const bool isAtEnd = isForward ? time > length - Forgiven : delta > 0 && time < Forgiven;
    // With a length of 1, a loop at 2.3 goes on at 0.3, and backwards -0.25 becomes 0.75. The
    // max() catches times just short of the end: 0.99995 would give -0.00005.
    state.Time = !isAtEnd     ? time
                 : !isLooping ? (isForward ? length : 0)
                 : isForward  ? std::max(0.0, time - length * std::floor((time + Forgiven) / length))
                              : length + std::fmod(time, length);
    state._lastTime = state.Time;
    auto bound = state._bound;
    bound->Show(static_cast<float>(state.Time), state.Weight);

    if (isForward) {
        Handle<SceneObject> root(&Owner());
        auto call = [&](double upTo) {
            if (goesOn()) {
                // Moves _calledUpTo on before the events run, so that it is up to date if one of
                // them calls back into the player.
                BoundClip::CallEvents(root, bound->Source(), std::exchange(state._calledUpTo, upTo), upTo, goesOn);
            }
        };
        double upTo = time + Forgiven;
        // A long frame may pass the end several times. With a length of 1, going from 0.9 to 2.3
        // calls the events up to 1, then a whole round, then those up to 0.3. Each round begins
        // just below 0 to include an event at 0.
        for (; isLooping && upTo >= length && goesOn(); upTo -= length) {
            call(length);
            state._calledUpTo = -Forgiven;
        }
        call(upTo);
    }
    // If an event has stopped or restarted the clip, this run is over and must not end the new
    // one.
    if (isAtEnd && !isLooping && goesOn()) {
        End(state);
    }
}

}  // namespace Engine
