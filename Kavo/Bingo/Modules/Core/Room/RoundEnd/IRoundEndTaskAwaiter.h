#pragma once

#include "Kavo/Core/Utility/TaskAwaiter.h"

namespace Kavo::Bingo::Room {

// Collects what has to finish before the end of the round goes on: bingos that are being shown, rewards in flight.
class IRoundEndTaskAwaiter : public ITaskAwaiter {};

// Collects the rewards that fly into the round chest, which stays open for them.
class IChestRewardsTaskAwaiter : public ITaskAwaiter {};

class RoundEndTaskAwaiter final : public TaskAwaiter<IRoundEndTaskAwaiter> {};
class ChestRewardsTaskAwaiter final : public TaskAwaiter<IChestRewardsTaskAwaiter> {};

}  // namespace Kavo::Bingo::Room
