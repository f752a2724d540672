#pragma once

#include "Kavo/Bingo/Modules/Plugins/Path/PathInfoProvider.h"

namespace Kavo::Bingo::Path {

// When a path is complete, by the room's variant: columns are walked straight, and where one character has many
// targets it may walk over those that it has reached.
class PathBingoCalculator final : public Object {
public:
    explicit PathBingoCalculator(Ref<IPathInfoProvider> infoProvider) : _infoProvider(std::move(infoProvider)) {}

    std::vector<int> GetCompletedPatternIndexes(const PathConfigModel& config, CellSet daubed) const;
    // The cells whose daub alone would complete patterns, and how many.
    OrderedMap<int, int> GetOneToGoBingoCounts(const PathConfigModel& config, CellSet daubed) const;
    // All cells on the ways of a completed pattern.
    CellSet GetCells(const PathConfigModel& config, int patternIndex, CellSet daubed) const;

private:
    bool IsComplete(const PathModel& pattern, CellSet daubed, CellSet endpoints) const;
    PathDtoMechanicType Mechanic() const;

    Ref<IPathInfoProvider> _infoProvider;
};

}  // namespace Kavo::Bingo::Path
