/*
 * Runs the progress service on a test store and checks both what it answers and the JSON that it
 * leaves behind. The first test follows the steps through a restart, an undone reset, a replaced
 * partition and unreadable data. The second lets the store and a subscriber fail.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/DataProvider/DataProviderFactory.h"
#include "Kavo/Core/Storage/Testing/TestStorage.h"
#include "Kavo/Features/Ftue/FtueProgressService.h"

namespace Kavo::Features::Ftue {

TEST(FtueProgressTests, StepsAreKeptAndFollowTheStore) {
    TestStorage game;
    auto start = [&] {
        return Make<FtueProgressService>(Make<DataProviderFactory>(game.Storage, Make<EventBus>()), game.Storage);
    };
    auto progress = start();
    int updates = 0;
    auto updated = progress->ProgressUpdated().Subscribe([&] { updates++; });
    progress->CompleteStep(FtueStepKey::RoundFtueWelcomeCompleted);
    progress->CompleteStep(FtueStepKey::LobbyFtueSceneCompleted);
    // The list is sorted by key, not by time: "lobby_..." stands before "round_..." although it
    // was completed last.
    EXPECT_EQ(game.Storage->TryGetJson("ftue/completed_steps"),
              R"(["lobby_ftue_scene_completed","round_ftue_welcome_completed"])");
    // A second service on the same store stands for the next start, so the step can only come from
    // what was saved.
    EXPECT_TRUE(start()->IsStepCompleted(FtueStepKey::RoundFtueWelcomeCompleted));
    {
        // The transaction leaves its scope without a commit, which undoes the reset, and the
        // service has to take the steps back. With the two completions that makes three updates.
        auto discarded = game.Storage->BeginTransaction();
        progress->ResetAll();
    }
    EXPECT_TRUE(progress->IsStepCompleted(FtueStepKey::LobbyFtueSceneCompleted));
    EXPECT_EQ(updates, 3);
    game.Storage->ReplacePartition("ftue", {{"completed_steps", R"(["other"])"}}, {1, 1});
    EXPECT_TRUE(progress->IsStepCompleted("other"));
    EXPECT_FALSE(progress->IsStepCompleted(FtueStepKey::LobbyFtueSceneCompleted));
    EXPECT_EQ(updates, 4);
    progress->ResetStep("other");
    EXPECT_EQ(game.Storage->TryGetJson("ftue/completed_steps"), "[]");
    game.Storage->SetJson("ftue/completed_steps", "5");
    EXPECT_FALSE(start()->IsStepCompleted("other")) << "What can't be read doesn't keep the game from starting.";
}

TEST(FtueProgressTests, NothingKeepsATutorialFromBeingOver) {
    TestGame frames;
    TestStorage game;
    auto progress = Make<FtueProgressService>(Make<DataProviderFactory>(game.Storage, Make<EventBus>()), game.Storage);
    // The subscriber that throws comes first, to show that the next one is still told.
    const auto broken = progress->ProgressUpdated().Subscribe([] { throw IoError("broken"); });
    bool isTold = false;
    const auto told = progress->ProgressUpdated().Subscribe([&] { isTold = true; });
    // A closed store fails as on a full disk.
    game.Storage->Close();
    progress->CompleteStep(FtueStepKey::RoundFtueWelcomeCompleted);
    EXPECT_TRUE(progress->IsStepCompleted(FtueStepKey::RoundFtueWelcomeCompleted));
    EXPECT_TRUE(isTold);
    // Both failures are reported as errors, and neither reaches the caller of CompleteStep.
    EXPECT_EQ(TestGame::TakeErrors().size(), 2u);
}

}  // namespace Kavo::Features::Ftue
