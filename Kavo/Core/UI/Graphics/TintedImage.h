#pragma once

#include "Engine/UI/Image.h"

namespace Kavo::Core {

// A picture with a colour laid over it, as strongly as that colour's alpha. Clips and tweens write it.
class TintedImage : public Image {
public:
    Engine::Colour TintColor{0, 0, 0, 0};

    void Draw(Painter& painter, const Placement& placement) override;

private:
    BOOST_DESCRIBE_CLASS(TintedImage, (Image), (TintColor), (), ())
};

class TintedRawImage : public TextureImage {
public:
    Engine::Colour TintColor{0, 0, 0, 0};

    void Draw(Painter& painter, const Placement& placement) override;

private:
    BOOST_DESCRIBE_CLASS(TintedRawImage, (TextureImage), (TintColor), (), ())
};

}  // namespace Kavo::Core
