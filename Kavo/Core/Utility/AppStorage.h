#pragma once

namespace Kavo::Core {

// Where the game keeps its data on the device, and what deletes it. Main thread only. What can't be deleted throws an
// IoError.
namespace AppStorage {

using Path = std::filesystem::path;

inline constexpr std::string_view InstallationTokenKey = "InstallationTokenStorageKey";
inline constexpr std::string_view PendingUserDataWipeKey = "PendingUserDataWipe";
inline constexpr std::string_view TermsAcceptedKey = "TermsAccepted";

Path DataDirectory();
Path LogsDirectory();
// Downloaded pictures.
Path AssetsDirectory();
Path StateDatabasePath();
// The files that held the state before the database did.
Path StatesDirectory();
Path ConfigurationsDirectory();
Path RoomConfigurationsDirectory();
Path SagaConfigurationsDirectory();
Path EventStreamDirectory();

// Deletes the player's data when the app starts the next time, or restarts without leaving the process: until then the
// running game needs it. The session and the installation token stay, as they log the player in afterwards. The game
// also remembers that the terms were accepted on this device.
void RequestUserDataWipe();
// Call this before any storage is created. A wipe that fails is tried again at the next start.
void ApplyPendingUserDataWipe();
inline Task<> InitializeAsync() {
    ApplyPendingUserDataWipe();
    co_return;
}

// The Clear… and Delete… functions delete at once: close the store first, and restart the app afterwards.
void ClearUserData();
void DeleteStateDatabase();
void ClearData();
void ClearRooms();
// Deletes the session, too: the player starts as a new one.
void ClearAll();
// What fails here is only written to the console.
void ClearUserServiceSession();

}  // namespace AppStorage

}  // namespace Kavo::Core
