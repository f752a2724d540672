/*
 * Emits, moves and draws particles for one component. Starting or emitting registers it with the
 * animations, which then call Animate each frame until nothing emits or lives. Each frame moves
 * the old particles, adds those that came due, and drops the expired. Emission times follow from
 * counters, not from frames, so a late particle is moved ahead by the time it missed.
 */
#include "Engine/Animation/Particles.h"

#include "Engine/Drawing/Painter.h"
#include "Engine/Scene/ComponentType.h"

namespace Engine {

COMPONENT(Particles);

void Particles::ForEach(bool withChildren, void (Particles::*function)()) {
    if (!withChildren) {
        (this->*function)();
        return;
    }
    for (const auto& particles : Owner().AllInChildren<Particles>(true)) {
        ((*particles).*function)();
    }
}

void Particles::Play(bool withChildren) {
    ForEach(withChildren, &Particles::Begin);
}

void Particles::Stop(bool withChildren) {
    ForEach(withChildren, &Particles::End);
}

void Particles::Clear(bool withChildren) {
    ForEach(withChildren, &Particles::Remove);
}

bool Particles::IsAlive(bool withChildren) const {
    if (!withChildren) {
        return _isEmitting || !_particles.empty();
    }
    // Asks each one only for itself, as the search already covers the children.
    return std::ranges::any_of(Owner().AllInChildren<Particles>(),
                               [](const Handle<Particles>& particles) { return particles->IsAlive(false); });
}

void Particles::Begin() {
    // A second Play while emitting changes nothing and doesn't restart.
    if (_isEmitting || !IsActiveAndEnabled()) {
        return;
    }
    // The generator comes first because the delay is already drawn from it. A seed other than 0
    // repeats the same sequence on each start.
    _random = Seed == 0 ? Random() : Random(Seed);
    // A delay is a negative time: nothing is due until it has passed 0.
    _time = -StartDelay.Pick(_random);
    _bursts = 0;
    _emitted = 0;
    _isEmitting = true;
    KeepMoving();
}

void Particles::Emit(int count) {
    if (!IsActiveAndEnabled()) {
        return;
    }
    // Needs no running emission. Add still enforces the maximum.
    for (int index = 0; index < count; ++index) {
        Add(0);
    }
    KeepMoving();
}

void Particles::KeepMoving() {
    // The flag keeps the component from being registered twice; Animate clears it when it leaves.
    if (!std::exchange(_isAnimated, true)) {
        _startFrame = FrameClockOfProcess().FrameNumber();
        Animations::Current().Add(AnimationRank::Particles, Self(this));
    }
}

void Particles::OnEnabled() {
    Graphic::OnEnabled();
    if (PlayOnEnable) {
        Begin();
    }
}

void Particles::OnDisabled() {
    End();
    Remove();
    Graphic::OnDisabled();
}

bool Particles::Animate() {
    auto& clock = FrameClockOfProcess();
    // Particles added in the starting frame have not lived through its delta, so they first move
    // in the next one.
    if (clock.FrameNumber() == _startFrame) {
        return true;
    }
    const double delta = clock.ScaledDelta();
    // Must come before emission, which moves new particles itself; they would otherwise move
    // twice.
    for (auto& particle : _particles) {
        Move(particle, delta);
    }
    if (_isEmitting) {
        _time += delta;
        EmitUntil(_time);
        // Set after emitting, so the last frame still brings what was due up to the duration.
        _isEmitting = Loop || _time + Forgiven < Duration;
    }
    // Comes after emission too, since a long frame can add particles whose life is already over.
    std::erase_if(_particles, [](const Particle& particle) { return particle.Age + Forgiven >= particle.Lifetime; });
    // The result tells whether to stay registered. The flag follows it, so a later start registers
    // anew.
    return _isAnimated = IsAlive(false);
}

// Emits what is due until that time. After a long frame, particles that were due early have already moved on.
void Particles::EmitUntil(double time) {
    // With a period of 0 each burst of a loop would be due at once and the loop below would not
    // end.
    const double period = std::max(Duration, 0.01f);
    // With a looping duration of 2, a jump to 4.5 gives bursts at 0, 2 and 4, aged 4.5, 2.5 and
    // 0.5. Without Loop only the first comes.
    for (double at = 0; Burst > 0 && (at = _bursts * period) < time && (Loop || _bursts == 0); ++_bursts) {
        for (int index = 0; index < std::min(Burst, Maximum); ++index) {
            Add(time - at);
        }
    }
    const double end = Loop ? time : std::min<double>(time, Duration);
    const double rate = std::min(Rate, 10'000.0f);
    // At a rate of 10 and time 0.25, particles are due at 0, 0.1 and 0.2 and start with ages 0.25,
    // 0.15 and 0.05. Those that find no room still count, so no backlog builds up.
    for (double at = 0; rate > 0 && (at = _emitted / rate) < end; ++_emitted) {
        Add(time - at);
    }
}

void Particles::Add(double age) {
    if (_particles.size() >= static_cast<std::size_t>(std::max(0, Maximum))) {
        return;
    }
    auto along = [](float degrees) { return Vector2{std::cos(degrees * Radians), std::sin(degrees * Radians)}; };
    Particle particle{.Age = 0, .Lifetime = Lifetime.Pick(_random)};
    if (Radius > 0) {
        // The root spreads particles evenly over the disc: a quarter of them falls within half the
        // radius, which is a quarter of the area.
        particle.Position = along(_random.NextFloat(0, 360)) * (Radius * std::sqrt(_random.NextFloat(0, 1)));
    }
    particle.Velocity = along(Direction.Pick(_random)) * Speed.Pick(_random);
    particle.Size = Size.Pick(_random);
    particle.Rotation = Rotation.Pick(_random);
    particle.Spin = Spin.Pick(_random);
    Move(particle, age);
    _particles.push_back(particle);
}

void Particles::Move(Particle& particle, double seconds) const {
    const auto time = static_cast<float>(seconds);
    particle.Age += seconds;
    // The way is exact at any frame rate.
    particle.Position += particle.Velocity * (Drag > 0 ? -std::expm1(-Drag * time) / Drag : time);
    // Only after the position has used the old velocity. Without drag the factor is 1.
    particle.Velocity *= std::exp(-Drag * time);
    // From rest without drag, gravity 10 gives a drop of 1.25 after 0.5 s, in one step or in two.
    particle.Position.Y -= Gravity * time * time / 2;
    particle.Velocity.Y -= Gravity * time;
    particle.Rotation += particle.Spin * time;
}

void Particles::Draw(Painter& painter, const Placement& placement) {
    for (const auto& particle : _particles) {
        const auto life = std::min(1.0f, static_cast<float>(particle.Age) / particle.Lifetime);
        // An empty curve is zero everywhere and would hide each particle, so it counts as full
        // size here.
        const float size = particle.Size * (SizeOverLife.IsEmpty() ? 1 : SizeOverLife.At(life));
        const auto colour = Tint() * ColourOverLife.At(life);
        if (size <= 0 || colour.A <= 0) {
            continue;
        }
        auto place = placement;
        place.ToScreen =
            placement.ToScreen *
            Matrix4::Compose(particle.Position, Quaternion::FromEuler({0, 0, particle.Rotation}), {1, 1, 1});
        // Centred on the origin, so the rotation turns the particle about its middle.
        const Engine::Rect rect{-size / 2, -size / 2, size, size};
        if (Sprite) {
            painter.DrawPicture(place, rect, *Sprite, {.Tint = colour, .PreserveAspect = true});
        } else {
            // A corner radius of half the size makes the square a circle.
            painter.DrawShape(place, rect, {.Fill = colour, .Radius = size / 2});
        }
    }
}

}  // namespace Engine

namespace Base::Json {

JsonValue Codec<Engine::Spread>::Write(const Engine::Spread& spread) {
    return {spread.From, spread.To};
}

Engine::Spread Codec<Engine::Spread>::Read(const JsonValue& json) {
    // A single number may stand in place of the pair; writing gives the pair in either case.
    if (!json.is_array()) {
        return FromValue<float>(json);
    }
    auto [from, to] = FromValue<std::array<float, 2>>(json);
    // Equal numbers are allowed.
    if (from > to) {
        throw JsonError("", "has a first number above its second");
    }
    return {from, to};
}

}  // namespace Base::Json
