/*
 * Derives the characters of a round from its patterns and finds how far a character can walk at
 * the moment. FindMovement joins two breadth-first searches: one starts at the targets and ignores
 * daubs, to tell how far each cell is from a target, and the other starts at the character and
 * keeps to daubed cells, to tell what it can reach. The reachable cell with the shortest rest of
 * the way wins.
 */
#include "Kavo/Bingo/Modules/Plugins/Path/PathCharacter.h"

namespace Kavo::Bingo::Path {

static void AddOnce(std::vector<int>& values, int value) {
    if (std::ranges::find(values, value) == values.end()) {
        values.push_back(value);
    }
}

// Merges all segments with the same start into one character. One pattern with the segments 1 to 5
// and 1 to 9 gives a character on 1 that needs both targets. Two patterns with one of these
// segments each give the same targets, but only one is needed.
std::vector<PathCharacterConfig> ResolveCharacters(const PathConfigModel& config) {
    OrderedMap<int, PathCharacterConfig> characters;
    for (const auto& pattern : config.Patterns) {
        OrderedMap<int, int> segmentCounts;
        for (const auto& segment : pattern.Segments) {
            segmentCounts[segment.From]++;
            auto& character = characters[segment.From];
            character.StartCellIndex = segment.From;
            AddOnce(character.TargetCellIndexes, segment.To);
        }
        for (const auto& [start, count] : segmentCounts) {
            // If patterns ask for different numbers of targets, the smallest counts.
            auto& character = characters[start];
            // Zero can only mean that no pattern has set the count yet, because each start counted
            // above has at least one segment.
            const bool isNew = character.RequiredTargetCount == 0;
            character.RequiredTargetCount = isNew ? count : std::min(character.RequiredTargetCount, count);
        }
    }
    std::vector<PathCharacterConfig> all;
    for (const auto& [start, character] : characters) {
        all.push_back(character);
    }
    return all;
}

namespace {

// Marks a cell without a step count as well as one without a predecessor.
constexpr int Unreachable = -1;
using Steps = std::array<int, CellCount>;

int& At(Steps& steps, int cell) {
    return steps.at(static_cast<std::size_t>(cell));
}

// Counts the steps from each cell to its closest target, over the whole card, daubed or not.
Steps StepsToClosestTarget(const std::vector<int>& targets, int current, CellSet blocked) {
    Steps steps;
    steps.fill(Unreachable);
    std::vector<int> queue;
    for (const int target : targets) {
        // All targets start at zero together, so the first count that a cell gets is the one to
        // its closest target.
        At(steps, target) = 0;
        queue.push_back(target);
    }
    for (std::size_t i = 0; i < queue.size(); i++) {
        for (const int next : NeighboursOf(queue[i])) {
            // The character's own cell counts even if it is blocked, because its distance is what
            // other cells are compared with.
            if ((!blocked.Contains(next) || next == current) && At(steps, next) == Unreachable) {
                At(steps, next) = At(steps, queue[i]) + 1;
                queue.push_back(next);
            }
        }
    }
    return steps;
}

struct Walk {
    Steps StepCounts;
    Steps CameFrom;
};

Walk WalkOverDaubed(int current, CellSet targets, CellSet daubed, CellSet blocked) {
    Walk walk;
    walk.StepCounts.fill(Unreachable);
    walk.CameFrom.fill(Unreachable);
    At(walk.StepCounts, current) = 0;
    std::vector<int> queue{current};
    for (std::size_t i = 0; i < queue.size(); i++) {
        for (const int next : NeighboursOf(queue[i])) {
            if (At(walk.StepCounts, next) != Unreachable || !daubed.Contains(next) ||
                (blocked.Contains(next) && !targets.Contains(next))) {
                continue;
            }
            At(walk.StepCounts, next) = At(walk.StepCounts, queue[i]) + 1;
            At(walk.CameFrom, next) = queue[i];
            // A target gets a step count but isn't searched further, so a way can end on it but
            // not pass through it.
            if (!targets.Contains(next)) {
                queue.push_back(next);
            }
        }
    }
    return walk;
}

}  // namespace

std::vector<int> FindMovement(int current, const std::vector<int>& targets, CellSet daubed, CellSet blocked) {
    if (targets.empty() || !daubed.Contains(current)) {
        return {};
    }
    CellSet targetSet;
    for (const int target : targets) {
        targetSet.Add(target);
    }
    auto walk = WalkOverDaubed(current, targetSet, daubed, blocked);
    auto distances = StepsToClosestTarget(targets, current, blocked);

    const int currentDistance = At(distances, current);
    int stop = current;
    std::optional<std::pair<int, int>> best;
    for (int cell = 0; cell < CellCount; cell++) {
        // Pairs compare the remaining distance first and the steps to walk second: (1, 3) beats
        // (1, 4), and (0, 9) beats both. On a full tie the lower cell index stays.
        const std::pair place{At(distances, cell), At(walk.StepCounts, cell)};
        if (place.first == Unreachable || place.second == Unreachable ||
            (currentDistance != Unreachable && place.first >= currentDistance)) {
            continue;
        }
        if (!best || place < *best) {
            best = place;
            stop = cell;
        }
    }
    if (stop == current) {
        return {};
    }
    // Follows the predecessors back from the stop. If 13 was reached from 8 and 8 from 7, this
    // collects 13, 8, 7 and turns it round. The way includes the current cell, so it has at least
    // two cells.
    std::vector<int> path{stop};
    while (path.back() != current) {
        path.push_back(At(walk.CameFrom, path.back()));
    }
    std::ranges::reverse(path);
    return path;
}

bool PathCharacter::TryReachTarget(int cellIndex) {
    if (std::erase(_remainingTargets, cellIndex) == 0) {
        return false;
    }
    _reachedTargetCount++;
    return true;
}

}  // namespace Kavo::Bingo::Path
