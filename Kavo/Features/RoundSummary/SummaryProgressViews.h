#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Particles.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/Label.h"

// The parts of the summary at which the points of a round arrive.
namespace Kavo::Features::RoundSummary {

class SummaryProgressBarView : public Component {
public:
    struct ModeColorEntry {
        int ModeId = 0;
        Engine::Colour Color;
    };

    void SetProgress(int current, int capacity);
    // White for a mode without a colour of its own.
    void SetModeId(int modeId);
    Task<> PlayReactionAnimationAsync(CancellationToken token) {
        return _animation->PlayAsync("Hit", std::move(token));
    }
    // The bar is full: a checkmark takes the place of the numbers.
    void PlayCheckmarkAnimation();

private:
    Handle<Label> _progressText;
    Handle<Image> _fill;
    Handle<Graphic> _background;
    Handle<ClipPlayer> _animation;
    Handle<Particles> _reachedMaxEffect;
    std::vector<ModeColorEntry> _modeColors;

    BOOST_DESCRIBE_CLASS(SummaryProgressBarView, (Component), (), (),
                         (_progressText, _fill, _background, _animation, _reachedMaxEffect, _modeColors))
};
BOOST_DESCRIBE_STRUCT(SummaryProgressBarView::ModeColorEntry, (), (ModeId, Color))

// A starfish that catches the drops at the beginning of the bar, and celebrates bingos.
class SummaryPopupStarfishView : public Component {
public:
    Handle<RectTransform> DropLandingPoint() const { return _dropLandingPoint; }
    Task<> PlayWaterDropReactionAnimationAsync(CancellationToken token) {
        return _animation->PlayAsync("WaterDrop", std::move(token));
    }
    void PlayReactionAnimation(int bingos, bool isRoomCompleted) {
        _animation->Play(isRoomCompleted ? "RoomCompleted" : bingos == 1 ? "OneBingo" : "SeveralBingos");
    }

private:
    Handle<RectTransform> _dropLandingPoint;
    Handle<ClipPlayer> _animation;

    BOOST_DESCRIBE_CLASS(SummaryPopupStarfishView, (Component), (), (), (_dropLandingPoint, _animation))
};

}  // namespace Kavo::Features::RoundSummary
