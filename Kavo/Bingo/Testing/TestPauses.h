#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Timer/IApplicationPauseTracker.h"

namespace Kavo::Bingo::Round {

class TestPauses final : public Object, public IApplicationPauseTracker {
public:
    Event<>& Paused() override { return _paused; }
    Event<float>& Resumed() override { return _resumed; }
    // Reports a pause of so many seconds, during which no game time passes.
    void Pause(float seconds) {
        _paused.Raise();
        _resumed.Raise(seconds);
    }

private:
    Event<> _paused;
    Event<float> _resumed;
};

}  // namespace Kavo::Bingo::Round
