#pragma once

#include "Engine/Animation/ClipPlayer.h"

namespace Kavo::Bingo::PowerUps {

// A filled segment, which appears with the clip of its object.
class PowerUpProgressBarSegmentView : public Component {
public:
    Task<> ShowAsync(CancellationToken token);

private:
    BOOST_DESCRIBE_CLASS(PowerUpProgressBarSegmentView, (Component), (), (), ())
};

// A ring of as many equal segments as there are objects called so below it, clockwise from the top.
class PowerUpSegmentedProgressBarView : public Component {
public:
    void Reset();
    // Shows that segment, from 1; there need not be one.
    Task<> SetProgressAsync(int progress, CancellationToken token);
    Task<> PlayCompleteAnimationAsync(CancellationToken token) { return _complete->PlayAsync(std::move(token)); }
    void OnCreated() override;

private:
    std::vector<Handle<PowerUpProgressBarSegmentView>> _segments;
    Handle<ClipPlayer> _complete;

    BOOST_DESCRIBE_CLASS(PowerUpSegmentedProgressBarView, (Component), (), (), (_segments, _complete))
};

}  // namespace Kavo::Bingo::PowerUps
