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

// A ring of equal segments, clockwise from the top: as many as there are objects called _segments below it.
class PowerUpSegmentedProgressBarView : public Component {
public:
    void Reset();
    // Shows the segment with this number, counted from 1, if there is one.
    Task<> SetProgressAsync(int progress, CancellationToken token);
    Task<> PlayCompleteAnimationAsync(CancellationToken token) { return _complete->PlayAsync(std::move(token)); }
    void OnCreated() override;

private:
    std::vector<Handle<PowerUpProgressBarSegmentView>> _segments;
    Handle<ClipPlayer> _complete;

    BOOST_DESCRIBE_CLASS(PowerUpSegmentedProgressBarView, (Component), (), (), (_segments, _complete))
};

}  // namespace Kavo::Bingo::PowerUps
