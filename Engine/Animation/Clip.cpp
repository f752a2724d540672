/*
 * Turns clips read from JSON into writes on live objects. Reading sorts a member's keys into
 * smooth curves or steps; binding then resolves the target and member of a track into functions
 * that read and write it. Showing a pose runs these functions for a given second and afterwards
 * tells the components that were written to. Events go a separate way: they are picked by a span
 * of time and looked up by name when they are due, from the object upwards.
 */
#include "Engine/Animation/Clip.h"

#include "Engine/Console.h"
#include "Engine/Scene/ComponentType.h"

namespace Engine {

using Detail::Channels;

namespace {

struct TransformMember {
    std::string_view Name;
    Channels (*Read)(const RectTransform& transform);
    void (*Write)(RectTransform& transform, const Channels& value);
    // The range of parts that a single number sets.
    std::size_t First = 0;
    std::size_t Last = 0;
};

template <class T, auto Get, auto Set>
constexpr TransformMember MemberOf(std::string_view name, std::size_t first = 0, std::size_t last = 0) {
    // The lambdas capture nothing, so they convert to plain function pointers and the table can be
    // constexpr.
    return {name, [](const RectTransform& transform) { return Detail::ToChannels((transform.*Get)()); },
            [](RectTransform& transform, const Channels& value) { (transform.*Set)(Detail::FromChannels<T>(value)); },
            first, last};
}

constexpr void (Transform::*setScale)(Vector3) = &Transform::SetLocalScale;

constexpr TransformMember transformMembers[] = {
    MemberOf<Vector3, &RectTransform::LocalPosition, &RectTransform::SetLocalPosition>("position"),
    MemberOf<Vector3, &RectTransform::LocalEuler, &RectTransform::SetLocalEuler>("rotation", 2, 2),
    MemberOf<Vector3, &RectTransform::LocalScale, setScale>("scale", 0, 2),
    MemberOf<Vector3, &RectTransform::AnchoredPosition3D, &RectTransform::SetAnchoredPosition3D>("anchoredPosition"),
    MemberOf<Vector2, &RectTransform::SizeDelta, &RectTransform::SetSizeDelta>("sizeDelta"),
    MemberOf<Vector2, &RectTransform::Pivot, &RectTransform::SetPivot>("pivot"),
    MemberOf<Vector2, &RectTransform::AnchorMin, &RectTransform::SetAnchorMin>("anchorMin"),
    MemberOf<Vector2, &RectTransform::AnchorMax, &RectTransform::SetAnchorMax>("anchorMax"),
};

// "position.y": the member and its part.
int TakePart(std::string_view& member) {
    // The index in this table is the index of the channel, so "position.y" leaves "position" and
    // gives 1, and "colour.a" leaves "colour" and gives 3.
    constexpr std::string_view parts[] = {"xr", "yg", "zb", "a"};
    if (member.size() > 2 && member[member.size() - 2] == '.') {
        for (int part = 0; part < 4; ++part) {
            if (parts[part].find(member.back()) != std::string_view::npos) {
                member.remove_suffix(2);
                return part;
            }
        }
    }
    // Without a known suffix the name stays whole, and -1 stands for all parts.
    return -1;
}

// Binds the member if it is a T; otherwise returns false and leaves both functions as they were,
// so that the caller can try the next type. The functions hold a bare pointer into the component,
// so they may run only while it lives; BoundClip::Show() checks the track's target first.
template <class T>
bool BindValue(const Described::Member& member, void* object, std::function<Channels()>& read,
               std::function<void(const Channels&)>& write) {
    T* value = member.As<T>(object);
    if (!value) {
        return false;
    }
    read = [value] { return Detail::ToChannels(*value); };
    // For an int or a bool the conversion rounds first: 0.4 becomes false and 0.6 becomes true.
    write = [value](const Channels& parts) { *value = static_cast<T>(Detail::FromChannels<T>(parts)); };
    return true;
}

}  // namespace

float Clip::Duration() const {
    // No clip is shorter, because one that loops would then call its events for ever within a frame.
    constexpr float shortest = 0.001f;
    // A given length wins over the keys, even if some lie behind it. Without one, a last key at 2
    // and a last event at 1.5 make 2 seconds.
    if (Length > 0) {
        return std::max(Length, shortest);
    }
    float end = 0;
    for (const auto& event : Events) {
        end = std::max(end, event.At);
    }
    for (const auto& track : Tracks) {
        for (const auto& part : track.Keys.Parts) {
            end = std::max(end, part.IsEmpty() ? 0 : part.Keys().back().Time);
        }
        for (const auto& step : track.Keys.Steps) {
            end = std::max(end, step.Time);
        }
    }
    // A clip whose keys and events all lie at 0, or that has none, lasts 0 seconds; ClipPlayer
    // doesn't loop such a clip.
    return end > 0 ? std::max(end, shortest) : 0;
}

BoundClip::BoundClip(SceneObject& root, Ref<const Clip> clip) : _clip(std::move(clip)) {
    for (const auto& source : _clip->Tracks) {
        Handle<SceneObject> target = source.Target.empty() ? Handle<SceneObject>(&root) : root.Find(source.Target);
        // Points into the clip, which _clip keeps alive as long as the tracks.
        Track track{.Keys = &source.Keys};
        std::string_view member = source.Member;
        track.Part = TakePart(member);
        // The names of the transform are tried first, so they win over a component's member of the
        // same name. A track that finds nothing is reported and left out.
        if (!target || !(BindTransform(track, *target, member) || Bind(track, *target, member))) {
            Console::Error("A clip of " + root.Path() + " finds no \"" + source.Member + "\" of \"" + source.Target +
                           "\".");
            continue;
        }
        // Listed once however many tracks write to it, so that OnAnimated() runs once for a pose.
        if (std::ranges::find(_animated, track.Target) == _animated.end()) {
            _animated.push_back(track.Target);
        }
        _tracks.push_back(std::move(track));
    }
}

bool BoundClip::BindTransform(Track& track, SceneObject& target, std::string_view member) {
    auto* transform = &target.OwnTransform();
    track.Target = Handle<Component>(transform);
    // Has no Read, so a weight doesn't mix it: a curve's value counts in full and switches at 0.5.
    // Set serves keys that are written as true or false.
    if (member == "active") {
        track.Write = [&target](const Channels& value) { target.SetActive(value[0] >= 0.5); };
        track.Set = [&target](const JsonValue& value) { target.SetActive(Json::FromValue<bool>(value)); };
        return true;
    }
    for (const auto& known : transformMembers) {
        if (known.Name == member) {
            // Capturing the entry by reference is fine, because the table lives as long as the
            // program.
            track.Read = [transform, &known] { return known.Read(*transform); };
            track.Write = [transform, &known](const Channels& value) { known.Write(*transform, value); };
            track.First = known.First;
            track.Last = known.Last;
            return true;
        }
    }
    return false;
}

bool BoundClip::Bind(Track& track, SceneObject& target, std::string_view name) {
    for (const auto& component : target.Components()) {
        // The first component with a data member of that name gets the track; later ones are not
        // looked at.
        const auto* member = component->Type().Members().FindInTemplate(name);
        if (!member || !member->IsData()) {
            continue;
        }
        void* object = component->Whole();
        track.Target = Handle<Component>(component.get());
        track.Set = [member, object](const JsonValue& value) { member->Set(object, value); };
        if (!BindValue<float>(*member, object, track.Read, track.Write) &&
            !BindValue<int>(*member, object, track.Read, track.Write) &&
            !BindValue<bool>(*member, object, track.Read, track.Write) &&
            !BindValue<Vector2>(*member, object, track.Read, track.Write) &&
            !BindValue<Vector3>(*member, object, track.Read, track.Write) &&
            !BindValue<Colour>(*member, object, track.Read, track.Write)) {
            // A member of another type takes the first number as JSON. Read stays empty here, so
            // the number is written without mixing.
            track.Write = [member, object](const Channels& value) { member->Set(object, JsonValue(value[0])); };
        }
        return true;
    }
    return false;
}

void BoundClip::Track::Show(float time, float weight) const {
    if (Keys->Parts.empty()) {
        // Finds the first step after the time, so the one before it holds now. With steps at 0, 1
        // and 2, time 1 shows the step at 1; a time before the first step shows the first.
        auto next = std::ranges::upper_bound(Keys->Steps, time, {}, &ClipKeys::Step::Time);
        // A step can't be mixed, so it takes effect from half the weight on.
        if (Set && !Keys->Steps.empty() && weight >= 0.5f) {
            Set(next == Keys->Steps.begin() ? next->Value : next[-1].Value);
        }
        return;
    }
    // Starts from the present value, so that parts without a curve keep what they have.
    Channels value = Read ? Read() : Channels{};
    auto mix = [&](std::size_t part, const Curve& curve) {
        // At weight 0.25, a present 10 and a curve at 20 give 12.5. Without Read the value starts
        // at 0 and takes the curve's number whole.
        value[part] += (curve.At(time) - value[part]) * (Read ? weight : 1);
    };
    const auto& parts = Keys->Parts;
    if (Part >= 0) {
        mix(static_cast<std::size_t>(Part), parts[0]);
    } else if (parts.size() == 1) {
        // One number may stand for several parts: for "scale" it sets 0 to 2, for "rotation" just
        // 2, the turn about z.
        for (auto part = First; part <= Last; ++part) {
            mix(part, parts[0]);
        }
    } else {
        for (std::size_t part = 0; part < parts.size(); ++part) {
            mix(part, parts[part]);
        }
    }
    Write(value);
}

void BoundClip::Show(float time, float weight) const {
    for (const auto& track : _tracks) {
        // If a track can't show its value, the others still move, because flows wait for the end of the clip.
        if (track.Target) {
            RunReporting([&] { track.Show(time, weight); });
        }
    }
    // Comes after all tracks, so that a component sees the finished pose and not half of it.
    for (const auto& component : _animated) {
        if (component) {
            RunReporting([&] { component->OnAnimated(); });
        }
    }
}

void BoundClip::CallEvents(const Handle<SceneObject>& root, const Ref<const Clip>& clip, double after, double upTo,
                           const std::function<bool()>& goesOn) {
    const float end = clip->Duration();
    std::vector<const ClipEvent*> due;
    for (const auto& event : clip->Events) {
        float at = std::min(event.At, end);
        // Open at the start and closed at the end, so that spans that follow each other neither
        // skip nor repeat an event: one at 0.5 belongs to 0.3 to 0.5, not to 0.5 to 0.7.
        if (at > after && at <= upTo) {
            due.push_back(&event);
        }
    }
    // Stable, so events at the same time are called in the order of the clip.
    std::ranges::stable_sort(due, {}, &ClipEvent::At);
    for (const auto* event : due) {
        // Asked before each call, because the one before may have destroyed the object or stopped
        // the clip.
        if (!root || !goesOn()) {
            return;
        }
        RunReporting([&] { Call(*root, *event); });
    }
}

void BoundClip::Call(SceneObject& root, const ClipEvent& event) {
    for (auto* object = &root; object; object = object->Parent()) {
        // Loops over a copy, because the called method may add or remove components.
        for (const auto& component : std::vector(object->Components())) {
            if (const auto* method = component->Type().Members().FindMethod(event.Call)) {
                method->Call(component->Whole(), event.With);
                return;
            }
        }
    }
    Console::Error("A clip of " + root.Path() + " calls \"" + event.Call + "\", which nobody has.");
}

}  // namespace Engine

namespace Base::Json {

namespace {

// The numbers of a value: one, or one for each part. Empty for what does not change smoothly.
std::vector<float> PartsOf(const JsonValue& value) {
    if (value.is_number()) {
        return {FromValue<float>(value)};
    }
    if (value.is_array()) {
        return FromValue<std::vector<float>>(value);
    }
    if (value.is_string() && value.get_string().starts_with('#')) {
        try {
            auto colour = FromValue<Engine::Colour>(value);
            // Falls through to the empty result, which makes the text a step.
            return {colour.R, colour.G, colour.B, colour.A};
        } catch (const JsonError&) {
            // no colour, but a text like any other
        }
    }
    return {};
}

// A single tangent serves all parts, so a vector's key may give one number instead of a list.
float PartOf(const std::vector<float>& parts, std::size_t index) {
    return parts.size() == 1 ? parts[0] : parts[index];
}

}  // namespace

Engine::ClipKeys Codec<Engine::ClipKeys>::Read(const JsonValue& json) {
    auto keys = FromValue<std::vector<std::vector<JsonValue>>>(json);
    Engine::ClipKeys result;
    std::vector<std::vector<Engine::Curve::Key>> parts;
    for (const auto& key : keys) {
        // A key is a time and a value, or these followed by the tangents in and out.
        if (key.size() != 2 && key.size() != 4) {
            throw JsonError("", "has a key that is no list of a time and a value");
        }
        float time = FromValue<float>(key[0]);
        auto values = PartsOf(key[1]);
        // The first key decides the kind: if its value is [1, 2, 3], three curves are made and the
        // other keys must have three numbers too.
        if (&key == &keys.front()) {
            parts.resize(values.size());
        }
        if (values.size() != parts.size() || values.size() > 4) {
            throw JsonError("", "has keys of different kinds");
        }
        // No numbers means that the value doesn't change smoothly, so it is kept as it is.
        if (parts.empty()) {
            result.Steps.push_back({time, key[1]});
        }
        for (std::size_t part = 0; part < parts.size(); ++part) {
            parts[part].push_back({time, values[part]});
            if (key.size() == 4) {
                auto in = PartsOf(key[2]);
                auto out = PartsOf(key[3]);
                if ((in.size() != 1 && in.size() != parts.size()) || (out.size() != 1 && out.size() != parts.size())) {
                    throw JsonError("", "has a tangent that does not fit its value");
                }
                parts[part].back().In = PartOf(in, part);
                parts[part].back().Out = PartOf(out, part);
            }
        }
    }
    for (auto& part : parts) {
        result.Parts.emplace_back(std::move(part));
    }
    // Track::Show() searches the steps by halves and needs them in order. Of two steps at the same
    // time, the one written later shows, as the sort is stable.
    std::ranges::stable_sort(result.Steps, {}, &Engine::ClipKeys::Step::Time);
    return result;
}

// Clips are read from files, but never written.
JsonValue Codec<Engine::ClipKeys>::Write(const Engine::ClipKeys&) {
    return nullptr;
}

}  // namespace Base::Json
