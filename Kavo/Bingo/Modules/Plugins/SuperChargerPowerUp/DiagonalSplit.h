#pragma once

#include "Engine/Drawing/Picture.h"

namespace Kavo::Bingo::SuperChargerPowerUp {

struct DiagonalHalves {
    Pixels LowerLeft;
    Pixels UpperRight;
};

// Cuts a picture from the top left corner to the bottom right one. Both halves are as large as the whole, and
// transparent where the other one is. Pixels on the cut belong to the upper right half.
DiagonalHalves SplitDiagonally(const Pixels& whole);

}  // namespace Kavo::Bingo::SuperChargerPowerUp
