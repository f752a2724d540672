/*
 * Takes a picture of the bars at their current size, cuts it along the diagonal, and puts the
 * halves on two images that can then be pushed apart. PlayAsync() prepares the images and starts
 * the clip; PlayFallingApart() needs them to be in place.
 */
#include "Kavo/Bingo/Modules/Plugins/SuperChargerPowerUp/SuperChargerApplyAnimation.h"

#include "Base/Numbers.h"
#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Engine/UI/Capture.h"
#include "Kavo/Bingo/Modules/Plugins/SuperChargerPowerUp/DiagonalSplit.h"

namespace Kavo::Bingo::SuperChargerPowerUp {

COMPONENT(SuperChargerApplyAnimation);

Task<> SuperChargerApplyAnimation::PlayAsync(Handle<RectTransform> bars, CancellationToken token) {
    const auto size = bars->Size();
    auto halves = SplitDiagonally(Capture::Current().Take(*bars, RoundToInt(size.X), RoundToInt(size.Y)));
    _left->Texture = Picture::FromPixels(std::move(halves.LowerLeft));
    _right->Texture = Picture::FromPixels(std::move(halves.UpperRight));
    // Both textures are set by now, so the object doesn't appear without its picture.
    Owner().SetActive(true);
    return Get<ClipPlayer>()->PlayAsync(std::move(token));
}

void SuperChargerApplyAnimation::PlayFallingApart() {
    // Only X and the turn are mirrored, so both halves fly up at first. With the default values
    // the left one gets {-2.5, 4} and 1.5, the right one {2.5, 4} and -1.5.
    _left->Get<Body>()->Push({-_push.X, _push.Y}, _turn);
    _right->Get<Body>()->Push(_push, -_turn);
    for (const auto& half : {_left, _right}) {
        Tween::Fade(Handle<Graphic>(half), 0, _fadeSeconds).Eased(Ease::InCubic);
    }
}

}  // namespace Kavo::Bingo::SuperChargerPowerUp
