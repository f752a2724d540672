#pragma once

#include <array>
#include <concepts>
#include <functional>
#include <limits>
#include <type_traits>

#include "Engine/Animation/Channels.h"
#include "Engine/Animation/Ease.h"
#include "Engine/Scene/SceneObject.h"

namespace Engine {

class CanvasGroup;
class Graphic;
class LayoutElement;
class ScrollView;
class Slider;

namespace Detail {

class SequenceState;
class TweenState;

// An object that a tween acts on or is linked to. The tween ends when the object goes.
struct TweenTarget {
    Weak<const Object> Thing;
    const Object* Address = nullptr;
    Ref<const LifeMark> Life;             // of scene things
    const SceneObject* Holder = nullptr;  // the scene object itself, or the component's

    TweenTarget() = default;
    TweenTarget(const SceneObject& object);
    TweenTarget(const Component& component);
    TweenTarget(const Object& object);
    bool IsGone() const { return Life ? !Life->IsAlive : Address && Thing.expired(); }
    // Gone, or about to go with its scene object.
    bool IsEnding() const;
};

}  // namespace Detail

// The transform of any scene object or component, as an argument.
class TransformOf {
public:
    TransformOf(SceneObject* object) : _transform(&object->OwnTransform()) {}
    TransformOf(const Component* component) : _transform(&component->OwnTransform()) {}
    TransformOf(const Handle<SceneObject>& object) : TransformOf(object.Get()) {}
    template <std::derived_from<Component> T>
    TransformOf(const Handle<T>& component) : TransformOf(static_cast<const Component*>(component.Get())) {}
    operator const Handle<RectTransform>&() const { return _transform; }

private:
    Handle<RectTransform> _transform;
};

// A value on its way to another one, from the frame after its creation on. A handle: copies are the same tween, which
// plays on without any. It reads where it starts at its first step, its last step gives exactly the end value, and
// it ends when what it acts on is destroyed; inactive objects are tweened too.
//
//     co_await Tween::Scale(_icon, 1.2f, 0.3).Eased(Ease::OutBack).Done(token);
//
// A tween killed by its object's end looks finished: check the token and the object after the wait.
class Tween {
public:
    enum class Looping : std::uint8_t { Restart, Yoyo };
    enum class Ending : std::uint8_t { Stay, Complete };
    static constexpr auto Restart = Looping::Restart;
    static constexpr auto Yoyo = Looping::Yoyo;  // every other loop runs backwards
    static constexpr auto Complete = Ending::Complete;
    static constexpr int Forever = -1;

    // Without a tween, a handle acts as if its tween had ended: it can only be asked, killed and awaited.
    Tween() = default;

    // Calls `setter` with every value: a number (rounded if it takes a whole one), Vector2, Vector3 or Colour. If it
    // captures an object, add LinkTo, or better give the object and its method.
    template <std::invocable<Detail::Number> TSetter>
    static Tween Value(double from, double to, double seconds, TSetter setter) {
        return Create({}, seconds, {from}, {to}, [setter = std::move(setter)](const Detail::Channels& value) mutable {
            std::invoke(setter, Detail::Number{value[0]});
        });
    }
    template <class T, std::invocable<T> TSetter>
    static Tween Value(T from, std::type_identity_t<T> to, double seconds, TSetter setter) {
        return Create({}, seconds, Detail::ToChannels(from), Detail::ToChannels(to),
                      [setter = std::move(setter)](const Detail::Channels& value) mutable {
                          std::invoke(setter, Detail::FromChannels<T>(value));
                      });
    }
    // Calls a method of an object with every value. The tween ends with the object, and KillAll finds it by the object.
    template <std::derived_from<Object> TObject, class TFunction>
    static Tween Value(double from, double to, double seconds, TObject* object, TFunction function) {
        return Create(*object, seconds, {from}, {to}, [object, function](const Detail::Channels& value) {
            std::invoke(function, object, Detail::Number{value[0]});
        });
    }
    // Member changes a public member of a component, Property a value for which the component has two functions.
    template <class T, class TClass, class TMember>
        requires std::derived_from<T, TClass>
    static Tween Member(const Handle<T>& component, TMember TClass::* member, std::type_identity_t<TMember> to,
                        double seconds) {
        T* target = component.Get();
        return Create(
            *target, seconds, [target, member] { return Detail::ToChannels(target->*member); }, Detail::ToChannels(to),
            [target, member](const Detail::Channels& value) {
                target->*member = static_cast<TMember>(Detail::FromChannels<TMember>(value));
            });
    }
    template <class T, class TValue, class TGetter, class TSetter>
        requires std::invocable<TGetter&, T&>
    static Tween Property(const Handle<T>& component, TGetter getter, TSetter setter, TValue to, double seconds) {
        T* target = component.Get();
        return Create(
            *target, seconds, [target, getter] { return Detail::ToChannels(std::invoke(getter, *target)); },
            Detail::ToChannels(to),
            [target, setter](const Detail::Channels& value) {
                std::invoke(setter, *target, Detail::FromChannels<TValue>(value));
            });
    }

    // Move goes to a place in the world. LocalMove and the anchored moves go to a place relative to the parent.
    static Tween Move(TransformOf target, Vector3 to, double seconds);
    static Tween LocalMove(TransformOf target, Vector3 to, double seconds);
    static Tween AnchoredMove(TransformOf target, Vector2 to, double seconds);
    static Tween AnchoredMoveX(TransformOf target, float to, double seconds);
    static Tween AnchoredMoveY(TransformOf target, float to, double seconds);
    // In degrees; full turns are kept.
    static Tween Rotate(TransformOf target, Vector3 to, double seconds);
    static Tween Rotate(TransformOf target, float aroundZ, double seconds);
    static Tween Scale(TransformOf target, Vector3 to, double seconds);
    static Tween Scale(TransformOf target, float to, double seconds);
    // Changes the SizeDelta of the rectangle.
    static Tween Size(TransformOf target, Vector2 to, double seconds);

    static Tween Fade(const Handle<CanvasGroup>& group, float to, double seconds);
    // Changes the alpha of the graphic's colour.
    static Tween Fade(const Handle<Graphic>& graphic, float to, double seconds);
    static Tween Colour(const Handle<Graphic>& graphic, Engine::Colour to, double seconds);
    static Tween LookValue(const Handle<Graphic>& graphic, std::string name, float to, double seconds);
    static Tween LookValue(const Handle<Graphic>& graphic, std::string name, Engine::Colour to, double seconds);
    static Tween Slide(const Handle<Slider>& slider, float to, double seconds);
    // Moves to a normalized position.
    static Tween Scroll(const Handle<ScrollView>& view, Vector2 to, double seconds);
    static Tween PreferredHeight(const Handle<LayoutElement>& element, float to, double seconds);

    // Swings out by `by` and back, ever smaller: `vibrato` swings a second, two at least. `elasticity` is how far it
    // swings past the start on the way back. Ends at the start value.
    struct Punch {
        Vector3 By;
        double Seconds = 0;
        int Vibrato = 10;
        float Elasticity = 1;
    };
    static Tween PunchPosition(TransformOf target, const Punch& punch);
    static Tween PunchRotation(TransformOf target, const Punch& punch);
    static Tween PunchScale(TransformOf target, const Punch& punch);

    // Random offsets, `Vibrato` a second, each to the other side of the last, `Randomness` degrees off at most. Ends at
    // the start value.
    struct Shake {
        Vector3 Strength;
        double Seconds = 0;
        int Vibrato = 10;
        float Randomness = 90;
        bool FadeOut = true;
    };
    static Tween ShakePosition(TransformOf target, const Shake& shake);
    static Tween ShakeRotation(TransformOf target, const Shake& shake);
    static Tween ShakeScale(TransformOf target, const Shake& shake);

    // Settings, before or while it runs.
    Tween& Eased(Easing easing);
    // Applies at once. A number sets all parts of a scale.
    template <class T>
    Tween& From(T value) {
        return StartFrom(Detail::ToChannels(value), std::is_arithmetic_v<T>);
    }
    // The end value adds to the start value.
    Tween& Relative();
    Tween& Delay(double seconds);
    Tween& Loops(int count, Looping looping = Restart);
    Tween& Unscaled();
    Tween& Paused() { return Pause(); }
    Tween& Play();
    Tween& Pause();
    // Moves to that second after the delay, running all that lies between.
    Tween& GoTo(double seconds);
    Tween& TimeScale(float scale);
    float TimeScale() const;
    // Also ends the tween when this object or component is destroyed.
    Tween& LinkTo(const Handle<SceneObject>& object);
    Tween& LinkTo(const Component* component);
    template <std::derived_from<Component> T>
    Tween& LinkTo(const Handle<T>& component) {
        return LinkTo(static_cast<const Component*>(component.Get()));
    }

    // Callbacks run in the order of adding. An error is reported, and the next one runs.
    Tween& OnStep(std::function<void()> callback);
    Tween& OnComplete(std::function<void()> callback);
    // Called however the tween ends, after everything else. A callback that clears a field must first check that the
    // field still holds this tween.
    Tween& OnKill(std::function<void()> callback);
    // With an object, its method is called, and the object is held weakly.
    template <class TObject, class TFunction>
    Tween& OnStep(TObject* object, TFunction function) {
        return OnStep(Bind(object, function));
    }
    template <class TObject, class TFunction>
    Tween& OnComplete(TObject* object, TFunction function) {
        return OnComplete(Bind(object, function));
    }
    template <class TObject, class TFunction>
    Tween& OnKill(TObject* object, TFunction function) {
        return OnKill(Bind(object, function));
    }

    // Ends the tween where it stands, or jumps to its end first, if it has one. Its own callbacks may call this.
    void Kill(Ending ending = Ending::Stay);
    // Ends every tween that acts on this component, or on this scene object or any of its components; in sequences too.
    static void KillAll(const Object* target, Ending ending = Ending::Stay);
    template <class T>
    static void KillAll(const Handle<T>& target, Ending ending = Ending::Stay) {
        KillAll(static_cast<const Object*>(target.TryGet()), ending);
    }

    bool IsAlive() const;
    bool IsPlaying() const;
    // All loops, without the delay.
    double Length() const;
    // Seconds since the delay.
    double Position() const;
    bool operator==(const Tween&) const = default;

    // To await its end. All three end normally when others kill it or it has ended before. A cancelled token kills the
    // tween and throws,
    Task<> Done(CancellationToken token = {}) const;
    // kills the tween and ends the wait normally (cancelled before the call, it throws),
    Task<> DoneQuietly(CancellationToken token = {}) const;
    // or throws while the tween plays on.
    Task<> Watch(CancellationToken token = {}) const;

protected:
    using Getter = std::function<Detail::Channels()>;
    using Setter = std::function<void(const Detail::Channels&)>;

    explicit Tween(Ref<Detail::TweenState> state) : _state(std::move(state)) {}
    static Tween Create(Detail::TweenTarget target, double seconds, Getter getter, Detail::Channels to, Setter setter);
    static Tween Create(Detail::TweenTarget target, double seconds, Detail::Channels from, Detail::Channels to,
                        Setter setter);
    Detail::TweenState& State() const;

private:
    friend class Sequence;

    Tween& Swing(std::vector<Vector3> offsets);
    Tween& StartFrom(Detail::Channels value, bool isNumber);

    template <class TObject, class TFunction>
    static std::function<void()> Bind(TObject* object, TFunction function) {
        return [weak = Weak<TObject>(Self(object)), function = std::move(function)] {
            if (auto held = weak.lock()) {
                std::invoke(function, held.get());
            }
        };
    }

    Ref<Detail::TweenState> _state;
};

// Tweens, pauses and calls on one time line. They belong to it: only the sequence can be paused, awaited or hurried. A
// long or hurried step runs everything it passes, in order.
//
//     Sequence().Append(Tween::Scale(_icon, 1.3f, 0.3)).Interval(0.2).Append(Tween::Fade(_icon, 0, 0.2)).LinkTo(_icon);
class Sequence : public Tween {
public:
    Sequence();
    // Adds the tween after all that is there.
    Sequence& Append(const Tween& tween);
    // Adds the tween so that it begins together with the last appended one.
    Sequence& Join(const Tween& tween);
    Sequence& Insert(double at, const Tween& tween);
    Sequence& Interval(double seconds);
    Sequence& Call(std::function<void()> function);
    template <class TObject, class TFunction>
    Sequence& Call(TObject* object, TFunction function) {
        return Call([weak = Weak<TObject>(Self(object)), function = std::move(function)] {
            if (auto held = weak.lock()) {
                std::invoke(function, held.get());
            }
        });
    }

private:
    Detail::SequenceState& State() const;
};

}  // namespace Engine
