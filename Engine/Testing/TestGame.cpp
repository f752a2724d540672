/*
 * Runs a game inside a test. Taps go through the current Screen and pictures through one shared
 * renderer, each after a fresh layout. Watch counts live objects and coroutines before the world
 * exists and compares once it is gone. Errors that nobody handled gather in one list behind a
 * mutex, and TakeErrors() empties it.
 */
#include "Engine/Testing/TestGame.h"

#include <gtest/gtest.h>

#include "Engine/Assets/Assets.h"
#include "Engine/Drawing/Renderer.h"
#include "Engine/Localization/Localization.h"
#include "Engine/UI/Screen.h"

namespace Engine {

static std::mutex errorsMutex;
static std::vector<std::string> errors;

std::vector<std::string> TestGame::TakeErrors() {
    std::lock_guard lock(errorsMutex);
    return std::exchange(errors, {});
}

TestGame::Watch::Watch()
    : Objects(Object::LiveCount()),
      Coroutines(LiveCoroutines()),
      Handler(SetUnhandledErrorHandler([](const std::exception_ptr& error) {
          std::lock_guard lock(errorsMutex);
          errors.push_back(Describe(error));
      })) {}

TestGame::Watch::~Watch() {
    SetUnhandledErrorHandler(Handler);
    for (const auto& error : TakeErrors()) {
        ADD_FAILURE() << "Nobody handled this error: " << error;
    }
    EXPECT_EQ(LiveCoroutines(), Coroutines) << "A coroutine still waits after the end of the game.";
    EXPECT_EQ(Object::LiveCount(), Objects) << "An object outlived the game, perhaps in a circle of references.";
}

Handle<SceneObject> TestGame::Tap(std::string_view path) {
    auto object = World->Find(path);
    if (!object) {
        ADD_FAILURE() << "There is no " << path << " to tap.";
        return nullptr;
    }
    return Tap(object);
}

Handle<SceneObject> TestGame::Tap(const Handle<SceneObject>& target) {
    if (!target || !target->IsActiveInHierarchy()) {
        ADD_FAILURE() << (target ? target->Name() + " is not active" : "It is gone") << ", so nobody can tap it.";
        return nullptr;
    }
    RebuildAllLayouts();
    auto& screen = Screen::Current();
    Vector2 point = screen.PointOf(*target);
    if (!Rect{0, 0, screen.Size().X, screen.Size().Y}.Contains(point)) {
        ADD_FAILURE() << target->Name() << " lies outside of the screen, at " << point.X << ", " << point.Y << ".";
        return nullptr;
    }
    return screen.Tap(point);
}

Handle<SceneObject> TestGame::TapPicture(float x, float y) {
    RebuildAllLayouts();
    auto& screen = Screen::Current();
    // Screen points count from the bottom left, picture points from the top left: on a screen 1920
    // high, y = 100 becomes 1820.
    return screen.Tap({x, screen.Size().Y - y});
}

std::string TestGame::Screenshot() {
    // Shared by all tests of the process: letters and pictures are baked once.
    static Painter painter;
    // Never destroyed: at the end of the process SDL may be gone before it.
    static auto& renderer = *new Renderer();
    RebuildAllLayouts();
    Screen::Current().Paint(painter);
    return renderer.Screenshot(painter);
}

std::string TestGame::ColourAt(const Pixels& pixels, int x, int y) {
    // Four bytes a pixel, row by row: in a picture 10 wide, x = 3 and y = 2 start at byte (2 * 10
    // + 3) * 4 = 92.
    const auto* rgb = &pixels.Rgba[static_cast<std::size_t>(y * pixels.Width + x) * 4];
    return Colour{rgb[0] / 255.0f, rgb[1] / 255.0f, rgb[2] / 255.0f, 1}.Text().substr(0, 7);
}

TestGame::TestGame() {
    Localization::Start("");
}

// This body runs before the members go, so World and Loop still work here. Watch is declared
// before them and so checks its counts after both are destroyed.
TestGame::~TestGame() {
    World->Dispose();
    Loop.End();
    // Coroutines that went on at the end may have made new objects.
    World->Dispose();
    Assets::Close();
    // Drops a device that the test has set; the destructor of Data then brings back the one from
    // before the game.
    SetDevice(Data.Device);
}

}  // namespace Engine
