#pragma once

namespace Kavo::Bingo::Round {

// Runs before the screen's transition is hidden; the start of the round waits for its result. A kind of round that has
// an intro registers its controller as this one.
class RoundIntroController : public ControllerWithResultBase<> {};

class NullRoundIntroController final : public RoundIntroController {
    Task<> FlowAsync(CancellationToken) override {
        Complete();
        return ReadyTask();
    }
};

}  // namespace Kavo::Bingo::Round
