#pragma once

#include "Kavo/Core/Utility/TaskAwaiter.h"

namespace Kavo::Bingo::Room {

// What has to be over before the end of the round goes on: bingos that are being shown, rewards in flight.
class IRoundEndTaskAwaiter : public ITaskAwaiter {};

class RoundEndTaskAwaiter final : public TaskAwaiter<IRoundEndTaskAwaiter> {};

}  // namespace Kavo::Bingo::Room
