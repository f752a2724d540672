#pragma once

#include "Kavo/Bingo/Modules/Plugins/Path/PathInfoProvider.h"

namespace Kavo::Bingo::Path {

// Knows when a path is complete. That depends on the room's variant: in columns, characters walk straight; where one
// character has many targets, it may walk over targets, too.
class PathBingoCalculator final : public Object {
public:
    explicit PathBingoCalculator(Ref<IPathInfoProvider> infoProvider) : _infoProvider(std::move(infoProvider)) {}

    std::vector<int> GetCompletedPatternIndexes(const PathConfigModel& config, CellSet daubed) const;
    // Returns the cells whose daub alone would complete patterns, and how many patterns each would complete.
    OrderedMap<int, int> GetOneToGoBingoCounts(const PathConfigModel& config, CellSet daubed) const;
    // Returns all cells on the paths of a completed pattern.
    CellSet GetCells(const PathConfigModel& config, int patternIndex, CellSet daubed) const;

private:
    bool IsComplete(const PathModel& pattern, CellSet daubed, CellSet endpoints) const;
    PathDtoMechanicType Mechanic() const;

    Ref<IPathInfoProvider> _infoProvider;
};

}  // namespace Kavo::Bingo::Path
