#pragma once

#include "Base/Random.h"
#include "Engine/Animation/Animations.h"
#include "Engine/Animation/Curve.h"
#include "Engine/Drawing/Picture.h"
#include "Engine/UI/Graphic.h"

namespace Engine {

// Each particle takes a value between the two. Written as a number or [from, to].
struct Spread {
    float From = 0;
    float To = 0;

    Spread() = default;
    Spread(float value) : Spread(value, value) {}
    Spread(float from, float to) : From(from), To(to) {}
    float Pick(Random& random) const { return From == To ? From : random.NextFloat(From, To); }
};

// Many small pictures that fly out and fade: sparks, confetti, smoke. Whether any is alive follows the clock, drawn or
// not, as shows wait for it. Functions reach the particles of the objects below too, unless told otherwise. Switching
// the object off clears it.
class Particles : public Graphic, public Animated {
public:
    Particles() { RaycastTarget = false; }

    float Duration = 1;  // how long it emits, and the length of a loop
    bool Loop = false;
    bool PlayOnEnable = false;
    Spread StartDelay;
    int Burst = 0;   // at the start of each loop
    float Rate = 0;  // a second
    int Maximum = 500;
    std::uint64_t Seed = 0;  // 0: different each time

    Ref<const Picture> Sprite;  // none: round dots
    Spread Lifetime = 1;
    Spread Size = 20;
    Spread Speed = 200;
    Spread Direction{0, 360};  // degrees; 90 is up
    Spread Rotation;
    Spread Spin;        // degrees a second
    float Radius = 0;   // how far from the middle they begin
    float Gravity = 0;  // downwards
    float Drag = 0;     // slows a particle to a third of its speed in 1 / Drag seconds
    // The size and the colour over each particle's life, from 0 to 1.
    Curve SizeOverLife;
    Gradient ColourOverLife;

    // Starts from the beginning, unless it emits already.
    void Play(bool withChildren = true);
    // Living particles stay.
    void Stop(bool withChildren = true);
    void Clear(bool withChildren = true);
    void Emit(int count);
    bool IsEmitting() const { return _isEmitting; }
    // Emits, or has living particles.
    bool IsAlive(bool withChildren = true) const;
    std::size_t Count() const { return _particles.size(); }
    // The longest lifetime plus start delay.
    float MaxLifetime() const { return Lifetime.To + StartDelay.To; }

    void OnEnabled() override;
    void OnDisabled() override;
    bool Animate() override;
    void Draw(Painter& painter, const Placement& placement) override;

private:
    struct Particle {
        double Age;
        float Lifetime;
        Vector2 Position;
        Vector2 Velocity;
        float Size;
        float Rotation;
        float Spin;
    };

    void ForEach(bool withChildren, void (Particles::*function)());
    void Begin();
    void End() { _isEmitting = false; }
    void Remove() { _particles.clear(); }
    void KeepMoving();
    void EmitUntil(double time);
    void Add(double age);
    void Move(Particle& particle, double seconds) const;

    std::vector<Particle> _particles;
    Random _random;
    double _time = 0;  // since the end of the start delay
    int _bursts = 0;
    int _emitted = 0;  // those emitted by Rate, without the bursts
    std::uint64_t _startFrame = 0;
    bool _isEmitting = false;
    bool _isAnimated = false;

    BOOST_DESCRIBE_CLASS(Particles, (Graphic),
                         (Duration, Loop, PlayOnEnable, StartDelay, Burst, Rate, Maximum, Seed, Sprite, Lifetime, Size,
                          Speed, Direction, Rotation, Spin, Radius, Gravity, Drag, SizeOverLife, ColourOverLife),
                         (), ())
};

}  // namespace Engine

template <>
struct Base::Json::Codec<Engine::Spread> {
    static JsonValue Write(const Engine::Spread& spread);
    static Engine::Spread Read(const JsonValue& json);
};
