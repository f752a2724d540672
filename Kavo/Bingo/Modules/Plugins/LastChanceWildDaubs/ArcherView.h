#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Particles.h"

namespace Kavo::Bingo::LastChanceWildDaubs {

struct ArcherColours {
    Colour Body;
    Colour Shot;  // the arrow's tip, and what flies off when it hits
};
BOOST_DESCRIBE_STRUCT(ArcherColours, (), (Body, Shot))

// An archer who waits with a drawn bow, and shoots once. The arrow is part of this view and destroyed with it.
class ArcherView : public Component {
public:
    // Shoots at a local position in this view, and ends when the arrow hits. The clip "Shoot" calls OnArrowFlying when
    // the arrow leaves the bow. Without that call the arrow leaves at the clip's end.
    Task<> ShootAsync(Vector3 target, CancellationToken token);
    void OnArrowFlying() { _released.TryComplete(); }
    Task<> PlayExitAsync(CancellationToken token) { return _animation->PlayAsync("Exit", std::move(token)); }

    void OnCreated() override;

private:
    Handle<ClipPlayer> _animation;
    Handle<RectTransform> _arrow;
    Handle<Particles> _impact;
    Handle<Graphic> _body;
    Handle<Graphic> _arrowTip;
    std::vector<ArcherColours> _colours;  // one is drawn for each archer
    float _flightSeconds = 1.05f;
    // How far the arrow's path bends to the side, as a share of its length. One value is drawn for each shot.
    std::vector<float> _bends{0};
    float _endScale = 0.5f;
    float _shrinkSeconds = 0.2f;
    CompletionSource<> _released;

    BOOST_DESCRIBE_CLASS(ArcherView, (Component), (OnArrowFlying), (),
                         (_animation, _arrow, _impact, _body, _arrowTip, _colours, _flightSeconds, _bends, _endScale,
                          _shrinkSeconds))
};

}  // namespace Kavo::Bingo::LastChanceWildDaubs
