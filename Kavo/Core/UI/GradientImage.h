#pragma once

#include "Engine/UI/Graphic.h"

namespace Kavo::Core {

// A rectangle whose colour changes from the top down, at even distances from one to the next.
class GradientImage : public Graphic {
public:
    GradientImage() { RaycastTarget = false; }

    // An empty list leaves the old colours.
    void SetColours(std::vector<Engine::Colour> colours);
    void Draw(Painter& painter, const Placement& placement) override;

private:
    std::vector<Engine::Colour> _colours{{1, 1, 1, 1}, {0, 0, 0, 1}};

    BOOST_DESCRIBE_CLASS(GradientImage, (Graphic), (), (), (_colours))
};

}  // namespace Kavo::Core
