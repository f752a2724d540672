#pragma once

#include "Kavo/Features/Room/Events/GlobalRoundEvents.h"

namespace Kavo::Bingo::Room {

class IRoundExitService {
public:
    virtual ~IRoundExitService() = default;
    // Ends the round ahead of time; the first reason counts.
    virtual void RequestExit(Features::Room::RoundExitReason reason) = 0;
};

}  // namespace Kavo::Bingo::Room
