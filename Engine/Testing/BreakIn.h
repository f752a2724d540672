#pragma once

#include <gtest/gtest.h>

#include "Engine/Testing/TestGame.h"

namespace Engine {

// Plays a scenario again and again, and does something in its midst: in its first frame, then in its second, until it
// is over before that frame comes. Use it for whatever can be cancelled, closed, left or restarted:
//
//     BreakIn::AtEachFrame([](BreakIn& breakIn) {
//         TestPopups popups;
//         CancellationSource source;
//         breakIn.With(popups.Game, [&] { source.Cancel(); });
//         auto answer = popups.Show->ShowAsync<QuestionPopupController>(source.Token());
//         popups.Game.Step(1);
//         EXPECT_EQ(answer.IsFinished(), breakIn.Happened());
//     });
class BreakIn {
public:
    template <class TScenario>
    static void AtEachFrame(TScenario scenario) {
        for (int frame = 1; !testing::Test::HasFailure(); frame++) {
            BreakIn breakIn(frame);
            const testing::ScopedTrace trace(__FILE__, __LINE__, "Broken into at frame " + std::to_string(frame));
            scenario(breakIn);
            if (!breakIn.Happened()) {
                EXPECT_GT(frame, 1) << "No frame ran.";
                return;
            }
        }
    }

    // Counts the frames from now on.
    void With(TestGame& game, std::function<void()> action) {
        _frames = game.Loop.Add(Stage::Input, 0, [this, action = std::move(action)] {
            if (--_framesLeft == 0) {
                action();
            }
        });
    }
    bool Happened() const { return _framesLeft <= 0; }

private:
    explicit BreakIn(int frame) : _framesLeft(frame) {}

    int _framesLeft;
    Subscription _frames;
};

}  // namespace Engine
