#pragma once

#include "Engine/Drawing/Picture.h"

namespace Kavo::Bingo::SuperChargerPowerUp {

struct DiagonalHalves {
    Pixels LowerLeft;
    Pixels UpperRight;
};

// Cuts from the top left corner to the bottom right one. Both halves are as large as the whole, and transparent where
// the other one is; pixels on the cut are the upper right one's.
DiagonalHalves SplitDiagonally(const Pixels& whole);

}  // namespace Kavo::Bingo::SuperChargerPowerUp
