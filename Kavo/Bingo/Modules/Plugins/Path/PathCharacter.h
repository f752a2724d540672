#pragma once

#include "Kavo/Bingo/Modules/Plugins/Path/PathModels.h"
#include "Kavo/Bingo/Modules/Plugins/Path/Views/IPathViews.h"

namespace Kavo::Bingo::Path {

struct PathCharacterConfig {
    int StartCellIndex = 0;
    std::vector<int> TargetCellIndexes;
    // So many make one goal.
    int RequiredTargetCount = 0;
    bool operator==(const PathCharacterConfig&) const = default;
};

// Who walks on the cards of a round, by its patterns: one for each start.
std::vector<PathCharacterConfig> ResolveCharacters(const PathConfigModel& config);

// The way to the cell from which the next target is nearest, over daubed cells; targets end a way. Empty when the
// character stands best already, or on a cell that isn't daubed.
std::vector<int> FindMovement(int current, const std::vector<int>& targets, CellSet daubed, CellSet blocked);

// Somebody who walks on one card.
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
    // Stands between two goals.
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
