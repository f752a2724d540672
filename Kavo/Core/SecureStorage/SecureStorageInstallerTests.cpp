/*
 * Checks that secrets survive a restart and that a key is required, using real preferences in a
 * temporary folder.
 */
#include "Kavo/Core/SecureStorage/SecureStorageInstaller.h"

#include <gtest/gtest.h>

#include "Base/Testing/Settle.h"
#include "Base/Testing/TestFolder.h"
#include "Engine/Preferences.h"
#include "Engine/Testing/TestGame.h"
#include "Libraries/SecureStorage/ISecureStorage.h"

namespace Kavo::Core {

TEST(SecureStorageInstaller, SecretsOutliveTheProcess) {
    const TestGame game;
    const TestFolder folder;
    // Plays a new start of the program: the preferences are opened again from the same file, and a
    // new container builds a new storage with the same key.
    auto start = [&] {
        Preferences::Current().Open(folder.Path / "preferences.json");
        ContainerBuilder builder;
        builder.Install(SecureStorageInstaller{"0123456789abcdef"});
        return builder.Build();
    };
    auto storage = start()->Resolve<::SecureStorage::ISecureStorage>();
    Settle(storage->SetAsync("token", "secret")).Rethrow();
    // Nothing of the first storage is reused, so the secret must come from the file.
    storage = start()->Resolve<::SecureStorage::ISecureStorage>();
    EXPECT_EQ(Settle(storage->GetAsync("token")).Value(), "secret");

    // Clearing the player's session deletes the secret in the stored settings by its key.
    Preferences::Current().Delete("token");
    EXPECT_EQ(Settle(storage->GetAsync("token")).Value(), std::nullopt);
}

TEST(SecureStorageInstaller, NeedsAKeyText) {
    ContainerBuilder builder;
    // The error comes from Install(), before anything is built or resolved.
    EXPECT_THROW(builder.Install(SecureStorageInstaller{}), ArgumentError);
}

}  // namespace Kavo::Core
