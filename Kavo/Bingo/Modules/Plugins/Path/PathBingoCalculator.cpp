/*
 * Tells which patterns are complete for a set of daubed cells, which single daubs would complete
 * another, and which cells a pattern's paths cover. The mechanic selects the search:
 * PathColumnReachability for Column, PathReachability for the rest. It is read from the info
 * provider on each call, and the config and the daubs are passed in, so no result is stored here.
 */
#include "Kavo/Bingo/Modules/Plugins/Path/PathBingoCalculator.h"

#include "Kavo/Bingo/Modules/Plugins/Path/PathReachability.h"

namespace Kavo::Bingo::Path {

PathDtoMechanicType PathBingoCalculator::Mechanic() const {
    const auto& info = _infoProvider->InfoModel();
    return info ? info->MechanicType : PathDtoMechanicType::OneToOne;
}

bool PathBingoCalculator::IsComplete(const PathModel& pattern, CellSet daubed, CellSet endpoints) const {
    const auto mechanic = Mechanic();
    // Every segment needs a path of its own, so one that is blocked leaves the pattern incomplete.
    // A pattern without segments counts as complete, because all_of is true for an empty range.
    return std::ranges::all_of(pattern.Segments, [&](const PathSegmentModel& segment) {
        return mechanic == PathDtoMechanicType::Column
                   ? PathColumnReachability::CanReach(segment.From, segment.To, daubed, endpoints)
                   : PathReachability::CanReach(segment.From, segment.To, daubed,
                                                mechanic == PathDtoMechanicType::OneToX ? CellSet() : endpoints);
    });
}

std::vector<int> PathBingoCalculator::GetCompletedPatternIndexes(const PathConfigModel& config, CellSet daubed) const {
    const auto endpoints = config.Endpoints();
    std::vector<int> completed;
    for (std::size_t i = 0; i < config.Patterns.size(); i++) {
        if (IsComplete(config.Patterns[i], daubed, endpoints)) {
            // The index is the pattern's position in config.Patterns, which is also what GetCells
            // expects.
            completed.push_back(static_cast<int>(i));
        }
    }
    return completed;
}

OrderedMap<int, int> PathBingoCalculator::GetOneToGoBingoCounts(const PathConfigModel& config, CellSet daubed) const {
    const auto endpoints = config.Endpoints();
    OrderedMap<int, int> counts;
    for (const auto& pattern : config.Patterns) {
        // A complete pattern has to be left out: it would be found complete again with each
        // further daub, and so be counted for undaubed cells that add nothing.
        if (IsComplete(pattern, daubed, endpoints)) {
            continue;
        }
        for (int cell = 0; cell < CellCount; cell++) {
            if (!daubed.Contains(cell) && IsComplete(pattern, daubed.With(cell), endpoints)) {
                // A cell that would complete two patterns ends with a count of 2. One that
                // completes none gets no entry.
                counts[cell]++;
            }
        }
    }
    return counts;
}

CellSet PathBingoCalculator::GetCells(const PathConfigModel& config, int patternIndex, CellSet daubed) const {
    const auto mechanic = Mechanic();
    const auto endpoints = config.Endpoints();
    CellSet cells;
    for (const auto& segment : config.Patterns.at(static_cast<std::size_t>(patternIndex)).Segments) {
        // The search and its endpoints must be chosen as in IsComplete, or the cells could belong
        // to another path than the one that made the pattern complete.
        const auto path =
            mechanic == PathDtoMechanicType::Column
                ? PathColumnReachability::FindPath(segment.From, segment.To, daubed, endpoints)
                : PathReachability::FindPath(segment.From, segment.To, daubed,
                                             mechanic == PathDtoMechanicType::OneToX ? CellSet() : endpoints);
        for (const int cell : path) {
            // Segments may share cells. The set keeps each of them once.
            cells.Add(cell);
        }
    }
    return cells;
}

}  // namespace Kavo::Bingo::Path
