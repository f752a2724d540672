/*
 * Keeps the patterns of the current round and tells which of them a card has newly completed. Each
 * round with paths replaces the config, or leaves a failure that is thrown when somebody checks.
 * The completed patterns are then found by the calculator from this config and the daubed cells.
 */
#include "Kavo/Bingo/Modules/Plugins/Path/PathRoundConfigService.h"

namespace Kavo::Bingo::Path {

static const ClassLogger Log("PathRoundConfigService");

void PathRoundConfigService::Created() {
    _roundDataLoaded =
        _roomEventBus->Subscribe<Room::RoundDataLoadedEvent>(this, &PathRoundConfigService::OnRoundDataLoaded);
}

void PathRoundConfigService::OnRoundDataLoaded(const Room::RoundDataLoadedEvent& event) {
    if (!event.RoundData->Path) {
        return;
    }
    Log->Info("Received Path config: " + Json::Write(*event.RoundData->Path));
    // Both are cleared first, so that bad data leaves neither the patterns nor the failure of an
    // earlier round.
    _config = {};
    _failure = nullptr;
    try {
        _config = PathDataConverter::ToModel(*event.RoundData->Path);
    } catch (const ArgumentError&) {
        // Kept for Check, so that the error reaches its caller and not the publisher of the event.
        _failure = std::current_exception();
    }
}

void PathRoundConfigService::Check() const {
    if (_failure) {
        std::rethrow_exception(_failure);
    }
}

// Only asks and records nothing: the same patterns are returned again until CompletePatterns is
// called for them. That allows asking with cells that aren't daubed yet.
std::vector<int> PathCompletionService::GetNewlyCompletedPatternIndexes(int cardId, CellSet daubed) const {
    auto patterns = _calculator->GetCompletedPatternIndexes(_roundConfig->RoundConfig(), daubed);
    if (const auto completed = _completed.find(cardId); completed != _completed.end()) {
        std::erase_if(patterns, [&](int pattern) { return completed->second.contains(pattern); });
    }
    return patterns;
}

}  // namespace Kavo::Bingo::Path
