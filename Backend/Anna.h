#pragma once

#include "Backend/Players.h"

namespace Backend {

// Somebody who has played before, on another phone. Whoever signs in as "anna" finds her game.
void AddAnna(const Store& store, UtcTime now);

}  // namespace Backend
