#pragma once

#include "Kavo/Bingo/Modules/Plugins/Path/PathModels.h"
#include "Kavo/Bingo/Modules/Plugins/Path/Views/IPathViews.h"

namespace Kavo::Bingo::Path {

struct PathCharacterConfig {
    int StartCellIndex = 0;
    std::vector<int> TargetCellIndexes;
    // How many targets the character has to reach for a bingo.
    int RequiredTargetCount = 0;
    bool operator==(const PathCharacterConfig&) const = default;
};

// Returns the characters that walk on each card of a round: one for each start in its patterns.
std::vector<PathCharacterConfig> ResolveCharacters(const PathConfigModel& config);

// Returns the way over daubed cells to the cell that is closest to a target. It doesn't lead on beyond a target. Empty
// if the character can't get any closer, or stands on a cell that isn't daubed.
std::vector<int> FindMovement(int current, const std::vector<int>& targets, CellSet daubed, CellSet blocked);

// A character that walks on one card.
class PathCharacter final : public Object {
public:
    PathCharacter(const PathCharacterConfig& config, CellSet blocked)
        : CurrentCellIndex(config.StartCellIndex),
          _blocked(blocked.Without(config.StartCellIndex)),
          _requiredTargetCount(config.RequiredTargetCount),
          _remainingTargets(config.TargetCellIndexes) {}

    int CurrentCellIndex;
    Handle<IPathCharacterView> View;

    const std::vector<int>& RemainingTargets() const { return _remainingTargets; }
    bool HasRemainingTargets() const { return !_remainingTargets.empty(); }
    // Returns whether the targets reached so far make up whole bingos, with none left over.
    bool HasReachedRequiredTargets() const { return _reachedTargetCount % _requiredTargetCount == 0; }
    std::vector<int> FindMovement(CellSet daubed) const {
        return Path::FindMovement(CurrentCellIndex, _remainingTargets, daubed, _blocked);
    }
    // False unless the cell was one of its remaining targets.
    bool TryReachTarget(int cellIndex);
    void DropRemainingTargets() { _remainingTargets.clear(); }

private:
    CellSet _blocked;
    int _requiredTargetCount;
    int _reachedTargetCount = 0;
    std::vector<int> _remainingTargets;
};

}  // namespace Kavo::Bingo::Path
