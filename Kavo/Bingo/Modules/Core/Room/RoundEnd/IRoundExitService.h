#pragma once

#include "Kavo/Features/Room/Events/GlobalRoundEvents.h"

namespace Kavo::Bingo::Room {

using Features::Room::RoundExitReason;

class IRoundExitService {
public:
    virtual ~IRoundExitService() = default;
    virtual Event<RoundExitReason>& ExitRequested() = 0;
    // Manual until RequestExit() gives another reason.
    virtual RoundExitReason Reason() const = 0;
    // Ends the round ahead of time. Only the first call counts.
    virtual void RequestExit(RoundExitReason reason) = 0;
    virtual Task<> WaitForExitAsync(CancellationToken token) = 0;
};

class RoundExitService final : public Object, public IRoundExitService {
public:
    Event<RoundExitReason>& ExitRequested() override { return _exitRequested; }
    RoundExitReason Reason() const override { return _reason; }
    void RequestExit(RoundExitReason reason) override {
        if (!std::exchange(_isRequested, true)) {
            _reason = reason;
            // A second request would do nothing, so a listener that fails mustn't keep the player in the room.
            _exitRequested.RaiseReporting(reason);
            _exit.TryComplete();
        }
    }
    Task<> WaitForExitAsync(CancellationToken token) override { return Attached(_exit.Task(), std::move(token)); }

private:
    Event<RoundExitReason> _exitRequested;
    RoundExitReason _reason = RoundExitReason::Manual;
    bool _isRequested = false;
    CompletionSource<> _exit;
};

}  // namespace Kavo::Bingo::Room
