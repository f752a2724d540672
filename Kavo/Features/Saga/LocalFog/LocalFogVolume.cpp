/*
 * Tints sprites with the colour of a fog box. Boxes add themselves to a static list while they are
 * enabled, and LateUpdate() takes the last one, asks it for an amount for each sprite and writes
 * the tint with that amount in its alpha. The feature remembers which sprites it tinted, so that
 * it can take the tint off again once they are no longer covered.
 */
#include "Kavo/Features/Saga/LocalFog/LocalFogVolume.h"

namespace Kavo::Features::Saga {

COMPONENT(LocalFogVolume);
COMPONENT(LocalFogRenderFeature);

static constexpr auto Tint = "_TintColor";
static constexpr float LeastEdgeFade = 0.01f;

void LocalFogVolume::OnEnabled() {
    Component::OnEnabled();
    LocalFogRenderFeature::_volumes.push_back(this);
}

void LocalFogVolume::OnDisabled() {
    // Erases by pointer wherever it stands in the list, so boxes may be switched off in any order.
    // A pointer left behind would still be handed out by ActiveVolume().
    std::erase(LocalFogRenderFeature::_volumes, this);
    Component::OnDisabled();
}

float LocalFogVolume::AmountAt(Vector3 world, Vector3 cameraPosition) const {
    const auto local = OwnTransform().ToLocal(world);
    const auto scale = OwnTransform().LossyScale();
    // The distance to the nearest side, in world units; below 0 the place is outside.
    const auto depth =
        std::min({(HalfExtents.X - std::abs(local.X)) * scale.X, (HalfExtents.Y - std::abs(local.Y)) * scale.Y,
                  (HalfExtents.Z - std::abs(local.Z)) * scale.Z});
    // With an EdgeFade of 2, a place 0.5 units inside the nearest side gets 0.25, and one outside
    // gets 0. The lower bound prevents a division by 0 when EdgeFade is 0.
    const auto edge = std::clamp(depth / std::max(EdgeFade, LeastEdgeFade), 0.0f, 1.0f);
    const auto distance = (world - cameraPosition).Length();
    float amount = 0;
    switch (Mode) {
        case LocalFogMode::Linear:
            // From 0 to 300, a distance of 150 gives 0.5. If the end is not beyond the start, the
            // bound of 0.01 makes the fog begin almost as a hard step at StartDistance.
            amount = (distance - StartDistance) / std::max(EndDistance - StartDistance, 0.01f);
            break;
        case LocalFogMode::Exponential:
            amount = 1 - std::exp(-distance * Density);
            break;
        case LocalFogMode::ExponentialSquared:
            // Thinner than Exponential nearby and denser far away: with a Density of 0.01, a
            // distance of 50 gives 0.22 instead of 0.39, and both modes give 0.63 at 100.
            amount = 1 - std::exp(-std::pow(distance * Density, 2.0f));
            break;
    }
    return std::clamp(amount, 0.0f, 1.0f) * edge;
}

void LocalFogRenderFeature::LateUpdate() {
    const auto* volume = ActiveVolume();
    // The sprites of the island that the box stands on.
    auto sprites = volume && volume->Owner().Parent() ? volume->Owner().Parent()->AllInChildren<SpriteRenderer>()
                                                      : std::vector<Handle<SpriteRenderer>>();
    for (const auto& sprite : sprites) {
        const auto amount = volume->AmountAt(sprite->OwnTransform().Position(), OwnTransform().Position());
        sprite->Look.Set(Tint, volume->Colour.WithAlpha(volume->Colour.A * amount));
    }
    // Without an active box the new list is empty, so every sprite tinted before loses its tint
    // here. This has to run before _fogged is replaced.
    for (const auto& sprite : _fogged) {
        if (sprite && std::ranges::find(sprites, sprite) == sprites.end()) {
            sprite->Look.Remove(Tint);
        }
    }
    _fogged = std::move(sprites);
}

}  // namespace Kavo::Features::Saga
