#include "Kavo/Core/Utility/AppStorage.h"

#include "Base/Files.h"
#include "Engine/Console.h"
#include "Engine/Host/Device.h"
#include "Engine/Preferences.h"
#include "Kavo/Core/Storage/SyncedVersions.h"

namespace Kavo::Core::AppStorage {

static constexpr std::string_view StateDatabaseName = "state.db";

// Runs an action that may fail on a full disk without stopping the rest.
template <class TAction>
static void Attempt(TAction action) {
    try {
        action();
    } catch (const IoError&) {
        Console::Error(Describe(std::current_exception()));
    }
}

Path DataDirectory() {
    return Device().DataFolder() / "Data";
}

Path LogsDirectory() {
    return Device().DataFolder() / "Logs";
}

Path AssetsDirectory() {
    return Device().DataFolder() / "Assets";
}

Path StateDatabasePath() {
    return DataDirectory() / StateDatabaseName;
}

Path StatesDirectory() {
    return DataDirectory() / "StateSystem";
}

Path ConfigurationsDirectory() {
    return DataDirectory() / "Configurations";
}

Path RoomConfigurationsDirectory() {
    return ConfigurationsDirectory() / "Rooms";
}

Path SagaConfigurationsDirectory() {
    return ConfigurationsDirectory() / "Saga";
}

Path EventStreamDirectory() {
    return DataDirectory() / "eventstream";
}

void RequestUserDataWipe() {
    Preferences::Current().Set(PendingUserDataWipeKey, 1);
    Preferences::Current().Save();
}

void ApplyPendingUserDataWipe() {
    if (Preferences::Current().Has(PendingUserDataWipeKey)) {
        ClearUserData();
        Preferences::Current().Delete(PendingUserDataWipeKey);
        // The game starts even if this fails. The next start then wipes again, and the server still has what is lost.
        Attempt([] { Preferences::Current().Save(); });
    }
}

void ClearUserData() {
    Files::DeleteFolder(StatesDirectory());
    Files::DeleteFolder(ConfigurationsDirectory());
    DeleteStateDatabase();
}

void DeleteStateDatabase() {
    // Deletes its log, its index and damaged copies of it, too.
    for (const auto& file : Files::List(DataDirectory(), std::string(StateDatabaseName) + "*")) {
        Files::Delete(file);
    }
    SyncedVersions::Forget();
}

void ClearData() {
    DeleteStateDatabase();
    Files::DeleteFolder(DataDirectory());
    Preferences::Current().Delete(TermsAcceptedKey);
    Attempt([] { Preferences::Current().Save(); });
}

void ClearRooms() {
    Files::DeleteFolder(RoomConfigurationsDirectory());
}

void ClearAll() {
    ClearData();
    ClearUserServiceSession();
}

void ClearUserServiceSession() {
    // The session stands in the secure storage, which keeps its records in the stored settings under their own keys.
    for (const auto key : {InstallationTokenKey, std::string_view("UserService.AuthorizationContext"),
                           std::string_view("UserService.FacebookFallbackToken")}) {
        Preferences::Current().Delete(key);
    }
    for (const auto* name : {"UserService.AuthorizationContext", "UserService.DeviceAuthenticationContext",
                             "UserService.FacebookFallbackContext", "UserService.FacebookFallbackToken"}) {
        Attempt([&] { Files::Delete(Device().DataFolder() / name); });
    }
    Attempt([] { Preferences::Current().Save(); });
}

}  // namespace Kavo::Core::AppStorage
