#pragma once

#include "Backend/Service.h"

namespace Backend {

enum class ConsentStatus : std::uint8_t { Accepted, Required, Declined };

// The worst of all that a player is asked to agree to. Without it there is no session.
ConsentStatus ConsentsOf(const Call& call, const std::string& player);

}  // namespace Backend
