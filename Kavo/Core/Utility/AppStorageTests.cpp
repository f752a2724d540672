#include "Kavo/Core/Utility/AppStorage.h"

#include <gmock/gmock.h>

#include "Base/Files.h"
#include "Engine/Preferences.h"
#include "Kavo/Core/Storage/Testing/TestStorage.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using testing::ElementsAre;
using testing::IsEmpty;

class AppStorageTests : public testing::Test {
protected:
    AppStorageTests() {
        for (const auto* file :
             {"Data/state.db", "Data/state.db-wal", "Data/state.db.corrupt-20260105080000", "Data/StateSystem/a.json",
              "Data/Configurations/Rooms/1.json", "Data/Configurations/a.json", "Data/eventstream/1", "Logs/log",
              "Assets/face.png", "UserService.AuthorizationContext", "UserService.DeviceAuthenticationContext",
              "UserService.FacebookFallbackContext", "UserService.FacebookFallbackToken"}) {
            Files::CreateFolder((_folder.Path / file).parent_path());
            Files::Write(_folder.Path / file, "");
        }
        for (const auto* key : {"InstallationTokenStorageKey", "UserService.AuthorizationContext",
                                "UserService.FacebookFallbackToken", "volume"}) {
            Preferences::Current().Set(key, "x");
        }
    }

    // The files that are left, and the keys of the stored settings.
    std::vector<std::string> Left() const {
        std::vector<std::string> left;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(_folder.Path)) {
            if (entry.is_regular_file()) {
                left.push_back(std::filesystem::relative(entry.path(), _folder.Path).string());
            }
        }
        for (const auto* key : {"InstallationTokenStorageKey", "PendingUserDataWipe",
                                "UserService.AuthorizationContext", "UserService.FacebookFallbackToken", "volume"}) {
            if (Preferences::Current().Has(key)) {
                left.emplace_back(key);
            }
        }
        std::ranges::sort(left);
        return left;
    }

    const TestDataFolder _folder;
};

TEST_F(AppStorageTests, WipesTheStateAtTheNextStartAndKeepsTheSession) {
    const auto before = Left();
    AppStorage::ApplyPendingUserDataWipe();
    EXPECT_EQ(Left(), before);

    AppStorage::RequestUserDataWipe();
    AppStorage::RequestUserDataWipe();
    AppStorage::ApplyPendingUserDataWipe();
    const auto after = Left();
    EXPECT_THAT(after, ElementsAre("Assets/face.png", "Data/eventstream/1", "InstallationTokenStorageKey", "Logs/log",
                                   "UserService.AuthorizationContext", "UserService.AuthorizationContext",
                                   "UserService.DeviceAuthenticationContext", "UserService.FacebookFallbackContext",
                                   "UserService.FacebookFallbackToken", "UserService.FacebookFallbackToken", "volume"));

    Files::DeleteFolder(AppStorage::DataDirectory());
    AppStorage::RequestUserDataWipe();
    AppStorage::ApplyPendingUserDataWipe();
    EXPECT_FALSE(Preferences::Current().Has(AppStorage::PendingUserDataWipeKey));

    // As on a full disk: the game has to start.
    const Annalo::CapturedLog log;
    Preferences::Current().Open(_folder.Path / "missing" / "preferences.json");
    Preferences::Current().Set(AppStorage::PendingUserDataWipeKey, 1);
    AppStorage::ApplyPendingUserDataWipe();
    EXPECT_FALSE(Preferences::Current().Has(AppStorage::PendingUserDataWipeKey));
}

TEST_F(AppStorageTests, ClearsAllAndTheSession) {
    const Annalo::CapturedLog log;
    AppStorage::ClearRooms();
    EXPECT_FALSE(Files::Exists(AppStorage::RoomConfigurationsDirectory()));
    EXPECT_TRUE(Files::Exists(AppStorage::ConfigurationsDirectory() / "a.json"));
    AppStorage::ClearAll();
    EXPECT_THAT(Left(), ElementsAre("Assets/face.png", "Logs/log", "volume"));

    // The caller restarts the app next, whatever failed.
    Preferences::Current().Open(_folder.Path / "missing" / "preferences.json");
    Preferences::Current().Set(AppStorage::InstallationTokenKey, "x");
    AppStorage::ClearUserServiceSession();
    EXPECT_FALSE(Preferences::Current().Has(AppStorage::InstallationTokenKey));
}

}  // namespace Kavo::Core
