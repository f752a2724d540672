#pragma once

#include "Engine/UI/Image.h"

namespace Kavo::Core {

// A picture of its own size, in the middle at the bottom. Its outermost pixels fill the rest of the rectangle, so that
// a background made for one screen covers all.
class EdgeExtendedImage : public Image {
public:
    EdgeExtendedImage() { Mode = PictureMode::Extended; }

private:
    BOOST_DESCRIBE_CLASS(EdgeExtendedImage, (Image), (), (), ())
};

}  // namespace Kavo::Core
