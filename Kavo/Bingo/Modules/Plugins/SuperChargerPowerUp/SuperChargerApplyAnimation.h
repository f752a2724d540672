#pragma once

#include "Engine/Animation/Body.h"
#include "Engine/UI/Image.h"

namespace Kavo::Bingo::SuperChargerPowerUp {

// Shows a picture of the charger's bars, as large as its own object, which is cut in two and falls apart. The bars
// themselves stay. The clip on the object moves the knife, and calls PlayFallingApart when it has cut.
class SuperChargerApplyAnimation : public Component {
public:
    // Ends with the knife's clip.
    Task<> PlayAsync(Handle<RectTransform> bars, CancellationToken token);
    void PlayFallingApart();

private:
    Handle<TextureImage> _left;
    Handle<TextureImage> _right;
    // How the right half is pushed. The left one goes the other way.
    Vector2 _push{2.5f, 4};
    float _turn = 1.5f;
    float _fadeSeconds = 0.5f;

    BOOST_DESCRIBE_CLASS(SuperChargerApplyAnimation, (Component), (PlayFallingApart), (),
                         (_left, _right, _push, _turn, _fadeSeconds))
};

}  // namespace Kavo::Bingo::SuperChargerPowerUp
