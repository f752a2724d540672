#pragma once

#include "Kavo/Core/Utility/TaskAwaiter.h"

namespace Kavo::Bingo::Room {

// What has to be over before the end of the round goes on: bingos that are being shown, rewards in flight.
class IRoundEndTaskAwaiter : public ITaskAwaiter {};

// Rewards that fly into the round chest: it stays open for them.
class IChestRewardsTaskAwaiter : public ITaskAwaiter {};

class RoundEndTaskAwaiter final : public TaskAwaiter<IRoundEndTaskAwaiter> {};
class ChestRewardsTaskAwaiter final : public TaskAwaiter<IChestRewardsTaskAwaiter> {};

}  // namespace Kavo::Bingo::Room
