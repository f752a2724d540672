#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Particles.h"
#include "Engine/UI/SpriteRenderer.h"

namespace Kavo::Bingo::LastChanceCannon {

// One shot of the cannon: for each card an animal falls into the cannon, and flies out to a cell. All that is seen of
// the shot is part of this view and destroyed with it.
class CannonShotView : public Component {
public:
    // How many seconds after the cannon's arrival the animal begins to fall.
    double DelayOf(std::size_t character) const {
        return _firstDelaySeconds + _delayBetweenShots * static_cast<double>(character);
    }
    Task<> FallAsync(std::size_t character, CancellationToken token);
    // `target` is a local position in this view.
    Task<> FlyAsync(std::size_t character, Vector3 target, CancellationToken token);
    // The animal bursts where it is.
    void PlayImpact(std::size_t character);
    Task<> PlayExitAsync(CancellationToken token) { return _cannon->PlayAsync("Exit", std::move(token)); }

private:
    // Returns the animal with this number. There may be more cards than animals, so it counts in a circle.
    const Handle<SpriteRenderer>& Character(std::size_t character) const {
        return _characters.at(character % _characters.size());
    }

    Handle<ClipPlayer> _cannon;
    Handle<RectTransform> _muzzle;
    Handle<Particles> _smoke;
    std::vector<Handle<SpriteRenderer>> _characters;
    std::vector<Ref<const Picture>> _pictures;
    double _firstDelaySeconds = 0.4;
    double _delayBetweenShots = 0.25;
    // Where the animals begin to fall: so far to the side of the muzzle, left and right in turn, and so high above it.
    Vector2 _start{420, 160};
    float _fallHeight = 260;
    float _fallSeconds = 1;
    float _flightSeconds = 0.55f;
    float _flightHeight = 320;
    float _endScale = 0.75f;

    BOOST_DESCRIBE_CLASS(CannonShotView, (Component), (), (),
                         (_cannon, _muzzle, _smoke, _characters, _pictures, _firstDelaySeconds, _delayBetweenShots,
                          _start, _fallHeight, _fallSeconds, _flightSeconds, _flightHeight, _endScale))
};

}  // namespace Kavo::Bingo::LastChanceCannon
