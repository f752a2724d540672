#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Engine/Animation/Channels.h"
#include "Engine/Animation/Curve.h"
#include "Engine/Assets/Assets.h"
#include "Engine/Scene/SceneObject.h"

namespace Engine {

// What one member does over time: numbers, vectors and colours ("#RRGGBBAA") change smoothly, one curve for each of
// their parts; all else (switches, texts, pictures) changes at its keys. Keys are written like those of a Curve.
struct ClipKeys {
    struct Step {
        float Time = 0;
        JsonValue Value;
    };
    std::vector<Curve> Parts;
    std::vector<Step> Steps;
};

struct ClipTrack {
    std::string Target;  // below the player's object, by name or path; empty: the object itself
    // A described member of one of its components, or of the object: position, rotation (a number turns about z), scale
    // (a number for all sides), anchoredPosition, sizeDelta, pivot, anchorMin, anchorMax, active. One part of a vector
    // or colour: "position.y", "colour.a".
    std::string Member;
    ClipKeys Keys;
};
BOOST_DESCRIBE_STRUCT(ClipTrack, (), (Target, Member, Keys))

// Calls a described function on the nearest component that has it, from the player's object upwards.
struct ClipEvent {
    float At = 0;
    std::string Call;
    JsonValue With;  // the argument of the function: a number or a text
};
BOOST_DESCRIBE_STRUCT(ClipEvent, (), (At, Call, With))

// What an object and those below it do for a while. Its events carry game logic: flows wait for what they call.
struct Clip {
    std::string Name;  // for players that are given the clip without one
    float Length = 0;  // 0: up to its last key or event
    bool Loop = false;
    std::vector<ClipEvent> Events;
    std::vector<ClipTrack> Tracks;

    float Duration() const;
};
BOOST_DESCRIBE_STRUCT(Clip, (), (Name, Length, Loop, Events, Tracks))

// A clip on the object it moves. Targets are looked for when it is made; those that are missing are an error, and the
// rest moves.
class BoundClip {
public:
    BoundClip(SceneObject& root, Ref<const Clip> clip);

    const Ref<const Clip>& Source() const { return _clip; }
    // Writes the pose of that second. A weight below 1 mixes it with what is there.
    void Show(float time, float weight = 1) const;
    // Calls the events after `after` up to and including `upTo`, in order, as long as `goesOn` returns true: a call may
    // end anything. An event behind the end counts as at the end.
    static void CallEvents(const Handle<SceneObject>& root, const Ref<const Clip>& clip, double after, double upTo,
                           const std::function<bool()>& goesOn);

private:
    struct Track {
        const ClipKeys* Keys;
        Handle<Component> Target;
        std::function<Detail::Channels()> Read;
        std::function<void(const Detail::Channels&)> Write;
        std::function<void(const JsonValue&)> Set;  // for what changes in steps
        int Part = -1;                              // of a vector or colour; -1: all
        std::size_t First = 0;                      // the part that a single number stands for
        std::size_t Last = 0;

        void Show(float time, float weight) const;
    };

    static void Call(SceneObject& root, const ClipEvent& event);
    static bool Bind(Track& track, SceneObject& target, std::string_view member);
    static bool BindTransform(Track& track, SceneObject& target, std::string_view member);

    Ref<const Clip> _clip;
    std::vector<Track> _tracks;
    std::vector<Handle<Component>> _animated;  // whose members it writes
};

}  // namespace Engine

template <>
struct Base::Json::Codec<Engine::ClipKeys> {
    static JsonValue Write(const Engine::ClipKeys& keys);
    static Engine::ClipKeys Read(const JsonValue& json);
};
