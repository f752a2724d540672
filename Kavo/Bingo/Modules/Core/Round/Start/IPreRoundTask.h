#pragma once

namespace Kavo::Bingo::Round {

struct PreRoundTaskContext {
    // How long the app was paused since the round was loaded.
    float PreRoundAppPauseSeconds = 0;
};

// What a module shows or does before the round may start: its countdown, the players who join. All run at once, once
// the cards are there and the screen's transition is gone; one that fails is reported, and the round starts without it.
class IPreRoundTask {
public:
    virtual ~IPreRoundTask() = default;
    virtual Task<> RunPreRoundAsync(PreRoundTaskContext context, CancellationToken token) = 0;
};

}  // namespace Kavo::Bingo::Round
