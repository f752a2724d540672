#include "Kavo/Cheats/SkipFtueCheat.h"

namespace Kavo::Cheats {

using Features::Room::RoomConfigEnsureResult;

std::vector<std::string> SkipFtueCheat::GetAllStepKeys() const {
    std::vector<std::string> keys(Features::Ftue::FtueStepKey::All.begin(), Features::Ftue::FtueStepKey::All.end());
    for (const auto& provider : _steps) {
        for (auto& key : provider->Keys()) {
            if (std::ranges::find(keys, key) == keys.end()) {
                keys.push_back(std::move(key));
            }
        }
    }
    return keys;
}

void SkipFtueCheat::CompleteAllSteps() {
    for (const auto& key : GetAllStepKeys()) {
        _ftue->CompleteStep(key);
    }
}

Task<bool> SkipFtueCheat::ExecuteAsync(CancellationToken token) {
    if (_progress->CurrentRoomNumber() < FirstRoomAfterFtue) {
        const auto loaded = co_await _rooms->EnsureConfigLoadedAsync(FirstRoomAfterFtue, token);
        if (loaded != RoomConfigEnsureResult::Loaded || token.IsCancelled()) {
            co_return false;
        }
        _progress->ChangeRoom(FirstRoomAfterFtue);
        _balances->Set(SkuId::RoomTarget, 0);
    }
    CompleteAllSteps();
    _restart->Execute();
    co_return true;
}

}  // namespace Kavo::Cheats
