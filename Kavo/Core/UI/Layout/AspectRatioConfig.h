#pragma once

#include <vector>

#include <boost/describe.hpp>

namespace Kavo::Core {

struct AspectRatio {
    float Width = 1;
    float Height = 1;

    float Ratio() const { return Width / Height; }
};
BOOST_DESCRIBE_STRUCT(AspectRatio, (), (Width, Height))

// The shapes of screens that the game is laid out for, and all between them.
struct AspectRatioConfig {
    std::vector<AspectRatio> SupportedRatios{{9, 19.5f}, {9, 16}, {3, 4}};

    // An empty list is like the default one.
    float MinAspectRatio() const;
    float MaxAspectRatio() const;
};
BOOST_DESCRIBE_STRUCT(AspectRatioConfig, (), (SupportedRatios))

}  // namespace Kavo::Core
