#pragma once

#include <string>
#include <vector>

#include "Base/SteppedClock.h"
#include "Engine/Drawing/Picture.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Testing/TestDataFolder.h"

namespace Engine {

// A game without a window whose time the test steps: `TestGame game; game.Step(0.5);`. Declare it before what uses it.
// At its end everything is destroyed; the test then fails for a leaked object or coroutine, and for an error that
// nobody handled, unless it was taken out with TakeErrors().
//
// It runs on a device and a data folder of its own, `Data`; a device that the test sets lasts until its end.
//
// It has the real Assets/; Assets::Add brings a template of the test's own, Assets::Open another folder, until its end.
class TestGame {
public:
    TestGame();
    ~TestGame();
    TestGame(const TestGame&) = delete;

    // Frames of 1/60 s.
    void Step(double seconds) { Loop.Step(seconds); }
    // One frame of any length.
    void StepFrame(double seconds = 1.0 / 60) { Loop.RunFrame(seconds); }

    // Taps the middle of an object as a finger would; whatever covers it gets the tap. Gives what took it. The test
    // fails if there is no such object, or if it is not on the screen.
    Handle<SceneObject> Tap(std::string_view path);
    // Taps an object, or the object of a component.
    Handle<SceneObject> Tap(const Handle<SceneObject>& target);
    template <class T>
    Handle<SceneObject> Tap(const Handle<T>& target) {
        return Tap(Handle<SceneObject>(target ? &dynamic_cast<Component&>(*target).Owner() : nullptr));
    }
    // Taps a point of the picture, counted from the top left.
    Handle<SceneObject> TapPicture(float x, float y);
    // The scene as it stands, as PNG bytes. The first one takes 45 ms.
    std::string Screenshot();
    // "#RRGGBB" at a point of a picture, counted from the top left.
    static std::string ColourAt(const Pixels& pixels, int x, int y);

    // What was reported since the last call, as Describe() puts it.
    static std::vector<std::string> TakeErrors();

    const TestDataFolder Data;

private:
    // Notes what lives before the game and looks again after it, so it comes first.
    struct Watch {
        Watch();
        ~Watch();
        std::size_t Objects;
        std::size_t Coroutines;
        UnhandledErrorHandler Handler;
    };
    Watch _watch;

public:
    const Ref<SteppedClock> Clock = Make<SteppedClock>(UtcTime(Seconds(1'767'600'000)));  // 2026-01-05T08:00:00Z
    FrameLoop Loop{Clock};
    const Ref<Scene> World = Make<Scene>(Loop);
};

}  // namespace Engine
