/*
 * Finds ways over daubed cells, either in four directions or straight along a column. The free
 * search first asks with whole sets of cells whether there is a way, and only then looks for the
 * cells of a shortest one. In both kinds the two ends must be daubed but may be blocked, because
 * characters start and arrive on cells that are closed to others.
 */
#include "Kavo/Bingo/Modules/Plugins/Path/PathReachability.h"

namespace Kavo::Bingo::Path {

// Grows the set of reached cells by one step a round, until it touches the target or stops
// growing. The start is put in without a look at the blocked cells.
bool PathReachability::CanReach(int from, int to, CellSet daubed, CellSet blocked) {
    if (!daubed.Contains(from) || !daubed.Contains(to)) {
        return false;
    }
    const auto open = daubed - blocked;
    CellSet reached{from};
    while (!reached.Contains(to)) {
        const auto next = reached.Spread();
        // Asked before the open cells are picked out, because the target itself may be blocked.
        if (next.Contains(to)) {
            return true;
        }
        const auto walked = reached | (next & open);
        if (walked == reached) {
            return false;
        }
        reached = walked;
    }
    return true;
}

std::vector<int> PathReachability::FindPath(int from, int to, CellSet daubed, CellSet blocked) {
    // This also keeps the search below within its queue: since a way exists, the target is seen
    // before the queue runs out.
    if (!CanReach(from, to, daubed, blocked)) {
        return {};
    }
    std::array<int, CellCount> cameFrom{};
    CellSet seen{from};
    std::vector<int> queue{from};
    for (std::size_t i = 0; !seen.Contains(to); i++) {
        // The order of the neighbours decides between ways of the same length, because the first
        // to see a cell is kept as its predecessor. From 0 to 6 over 1 or 5, cell 5 is queued
        // first, and the way is 0, 5, 6.
        for (const int next : NeighboursOf(queue[i])) {
            if (seen.Contains(next)) {
                continue;
            }
            seen.Add(next);
            cameFrom.at(static_cast<std::size_t>(next)) = queue[i];
            // Other cells are marked as seen but never walked on from, so they can only be the end
            // of a way.
            if (daubed.Contains(next) && !blocked.Contains(next)) {
                queue.push_back(next);
            }
        }
    }
    std::vector<int> path{to};
    while (path.back() != from) {
        path.push_back(cameFrom.at(static_cast<std::size_t>(path.back())));
    }
    std::ranges::reverse(path);
    return path;
}

bool PathColumnReachability::CanReach(int from, int to, CellSet daubed, CellSet blocked) {
    return !FindPath(from, to, daubed, blocked).empty();
}

std::vector<int> PathColumnReachability::FindPath(int from, int to, CellSet daubed, CellSet blocked) {
    if (!daubed.Contains(from) || !daubed.Contains(to) || from % Columns != to % Columns) {
        return {};
    }
    std::vector<int> path{from};
    const int step = to < from ? -Columns : Columns;
    while (path.back() != to) {
        const int next = path.back() + step;
        // Both cells are in one column, so the steps meet the target before they could leave the
        // card. From 10 to 0 they are 10, 5, 0.
        if (!daubed.Contains(next) || (blocked.Contains(next) && next != to)) {
            return {};
        }
        path.push_back(next);
    }
    return path;
}

}  // namespace Kavo::Bingo::Path
