#pragma once

#include "Base/SteppedClock.h"
#include "Engine/Testing/TestDataFolder.h"
#include "Kavo/Core/Storage/KeyValueStorage.h"
#include "Kavo/Core/Storage/Sqlite/SqliteDatabase.h"

namespace Kavo::Core {

// The real store, with a file of its own:
//
//     TestStorage game;
//     game.Storage->Set("wallet/coins", 5);
//     game.Restart();
//     EXPECT_EQ(game.Storage->TryGet<int>("wallet/coins"), 5);
struct TestStorage {
    TestStorage();
    // The next start of the app: another store on the same file.
    void Restart();

    const TestFolder Folder;
    const std::filesystem::path File = Folder.Path / "Data" / "state.db";
    const Ref<SteppedClock> Clock = Make<SteppedClock>(UtcTime(Seconds(1'767'600'000)));  // 2026-01-05T08:00:00Z
    Ref<SqliteDatabase> Database;
    Ref<KeyValueStorage> Storage;
    // Called when the store has loaded, as at the start of the app.
    std::function<void(IKeyValueStorage&)> OnLoaded;
};

}  // namespace Kavo::Core
