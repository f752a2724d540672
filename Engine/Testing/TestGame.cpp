#include "Engine/Testing/TestGame.h"

#include <gtest/gtest.h>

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

TestGame::TestGame() = default;

TestGame::~TestGame() {
    World->Dispose();
}

}  // namespace Engine
