/*
 * Holds two steps of the round's end that steer the ones after them. At 1, the sequence is held up
 * until the collected tasks are done. At 7, it goes on only if a bingo was requested during the
 * round, which the phase has noted from the room's events since its creation.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndPhase.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndTaskAwaiter.h"

namespace Kavo::Bingo::Room {

// Waits until the rewards and bingos that are still being shown have ended.
class InRoundRewardsAwaitRoundEndPhase final : public Object, public IRoundEndPhase {
public:
    explicit InRoundRewardsAwaitRoundEndPhase(Ref<IRoundEndTaskAwaiter> tasks) : _tasks(std::move(tasks)) {}
    int Order() const override { return RoundEndPhaseOrder::AwaitInRoundRewards; }
    Task<bool> ExecuteAsync(CancellationToken token) override {
        co_await _tasks->WaitAllAsync(std::move(token));
        co_return true;
    }

private:
    Ref<IRoundEndTaskAwaiter> _tasks;
};

// Skips the later phases after a round without any bingo, as it has no results.
class BingoCheckRoundEndPhase final : public Object, public IRoundEndPhase {
public:
    explicit BingoCheckRoundEndPhase(Ref<IBingoRoomEventBus> roomEventBus) : _roomEventBus(std::move(roomEventBus)) {}
    void Created() override {
        Object::Created();
        // Subscribes on creation, because the requests come during play, long before
        // ExecuteAsync() runs.
        _bingoRequested = _roomEventBus->Subscribe<BingoRequestedEvent>(
            this, [](BingoCheckRoundEndPhase* self, const BingoRequestedEvent&) { self->_hadBingo = true; });
    }
    int Order() const override { return RoundEndPhaseOrder::CheckBingo; }
    // False sends RoundEndFlowController to LeaveAsync(), so RoundResults at 8, for example,
    // doesn't run.
    Task<bool> ExecuteAsync(CancellationToken) override { return ReadyTask(_hadBingo); }

private:
    Ref<IBingoRoomEventBus> _roomEventBus;
    // One request is enough. Nothing sets this back, so the phase serves a single round.
    bool _hadBingo = false;
    Subscription _bingoRequested;
};

}  // namespace Kavo::Bingo::Room
