#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathBingoCalculator.h"

namespace Kavo::Bingo::Path {

// The paths of the round. It has to exist when the round is announced: resolve it with its scope.
class PathRoundConfigService final : public Object {
public:
    explicit PathRoundConfigService(Ref<Room::IBingoRoomEventBus> roomEventBus)
        : _roomEventBus(std::move(roomEventBus)) {}
    void Created() override;
    void Dispose() override { _roundDataLoaded.Reset(); }

    // Has no patterns until the round is loaded.
    const PathConfigModel& RoundConfig() const { return _config; }
    // Throws an ArgumentError if a character would walk outside the card.
    void Check() const;

private:
    void OnRoundDataLoaded(const Room::RoundDataLoadedEvent& event);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    PathConfigModel _config;
    std::exception_ptr _failure;
    Subscription _roundDataLoaded;
};

// Remembers which patterns each card has completed, so that each is reported only once, whatever becomes of its bingo.
class PathCompletionService final : public Object {
public:
    PathCompletionService(Ref<PathRoundConfigService> roundConfig, Ref<PathBingoCalculator> calculator)
        : _roundConfig(std::move(roundConfig)), _calculator(std::move(calculator)) {}

    std::vector<int> GetNewlyCompletedPatternIndexes(int cardId, CellSet daubed) const;
    void CompletePatterns(int cardId, const std::vector<int>& patternIndexes) {
        _completed[cardId].insert(patternIndexes.begin(), patternIndexes.end());
    }

private:
    Ref<PathRoundConfigService> _roundConfig;
    Ref<PathBingoCalculator> _calculator;
    std::map<int, std::set<int>> _completed;
};

}  // namespace Kavo::Bingo::Path
