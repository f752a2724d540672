#pragma once

#include "Kavo/Bingo/Modules/Plugins/Path/CellSet.h"

// Ways over the daubed cells of a card. None leads through a blocked cell, except from or to it.
namespace Kavo::Bingo::Path {

namespace PathReachability {

bool CanReach(int from, int to, CellSet daubed, CellSet blocked);
// Returns a shortest way, with both ends. Of equally short ones it takes the one that first goes up, then down, left
// and right. Empty if there is none.
std::vector<int> FindPath(int from, int to, CellSet daubed, CellSet blocked);

}  // namespace PathReachability

// Ways that lead straight up or down.
namespace PathColumnReachability {

bool CanReach(int from, int to, CellSet daubed, CellSet blocked);
std::vector<int> FindPath(int from, int to, CellSet daubed, CellSet blocked);

}  // namespace PathColumnReachability

}  // namespace Kavo::Bingo::Path
