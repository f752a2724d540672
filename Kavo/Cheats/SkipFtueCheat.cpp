#include "Kavo/Cheats/SkipFtueCheat.h"

namespace Kavo::Cheats {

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
    if (_progress->CurrentRoomNumber() < 1) {
        throw InvalidOperationError("No game runs.");
    }
    return SkipAsync(std::move(token));
}

Task<bool> SkipFtueCheat::SkipAsync(CancellationToken token) {
    if (_progress->CurrentRoomNumber() < FirstRoomAfterFtue &&
        !co_await _room->EnterAsync(FirstRoomAfterFtue, std::move(token))) {
        co_return false;
    }
    CompleteAllSteps();
    _restart->Execute();
    co_return true;
}

}  // namespace Kavo::Cheats
