#include "Kavo/Features/Room/RoomDataInitializer.h"

namespace Kavo::Features::Room {

static const ClassLogger Log("RoomConfigsPreloadService");

// How long the start of the game waits for the player's room. A new device has only the rooms that the game ships.
static constexpr TimeSpan StartupPatience = std::chrono::seconds(10);

void RoomConfigsPreloadService::Start() {
    _roomChanged = _progress->RoomChanged().Subscribe(this, &RoomConfigsPreloadService::Preload);
    Preload();
}

void RoomConfigsPreloadService::Dispose() {
    _roomChanged.Reset();
    _preloading.Cancel();
}

void RoomConfigsPreloadService::Preload() {
    std::exchange(_preloading, CancellationSource()).Cancel();
    Forget(PreloadAsync(_preloading.Token()), Log, _preloading.Token());
}

Task<> RoomConfigsPreloadService::PreloadAsync(CancellationToken token) {
    int current = _progress->CurrentRoomNumber();
    for (int room = current + 1; room <= current + PreloadRoomsCount; room++) {
        auto result = co_await _configs->EnsureConfigLoadedAsync(room, token);
        if (token.IsCancelled() || result == RoomConfigEnsureResult::Missing) {
            co_return;
        }
        if (result == RoomConfigEnsureResult::Failed) {
            ErrorHandler::Report(Errors::Bingo::RoomConfigs::PreloadConfigFailedWarning,
                                 Text::Format("Failed to preload room config {0}", room));
        }
    }
}

Task<> RoomDataInitializer::InitAsync(CancellationToken token) {
    _progress->Init();
    co_await _configs->InitAsync(token);
    token.ThrowIfCancelled();
    // If the room can't be loaded now, the game starts all the same: the room is asked for again before it is played.
    CancellationSource patience(token);
    patience.CancelAfter(StartupPatience, Time::Real);
    co_await Quietly(_configs->EnsureConfigLoadedAsync(_progress->CurrentRoomNumber(), patience.Token()));
    token.ThrowIfCancelled();
    _preloading->Start();
}

}  // namespace Kavo::Features::Room
