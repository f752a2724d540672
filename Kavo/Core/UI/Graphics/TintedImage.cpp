#include "Kavo/Core/UI/Graphics/TintedImage.h"

namespace Kavo::Core {

COMPONENT(TintedImage);
COMPONENT(TintedRawImage);

// Set before drawing, because `placement` points at the look.
void TintedImage::Draw(Painter& painter, const Placement& placement) {
    Look.Set("_TintColor", TintColor);
    Image::Draw(painter, placement);
}

void TintedRawImage::Draw(Painter& painter, const Placement& placement) {
    Look.Set("_TintColor", TintColor);
    TextureImage::Draw(painter, placement);
}

}  // namespace Kavo::Core
