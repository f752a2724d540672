/*
 * Builds the characters of a card and moves them by one of three sets of rules, chosen by the
 * mechanic in Create. Each variant plans its walks from the cells daubed at that moment, has the
 * views walk, and then marks the targets reached, has them collected and hides the characters that
 * have none left. A character's current cell is updated only on arrival, so the caller has to let
 * one movement end before it starts the next.
 */
#include "Kavo/Bingo/Modules/Plugins/Path/PathCharacterMovement.h"

#include "Kavo/Bingo/Modules/Plugins/Path/PathReachability.h"

namespace Kavo::Bingo::Path {

// Lists a target shared by several characters once. Reached targets drop out, because the
// characters remove them from their remaining ones.
std::vector<int> PathCharacterMovement::GetTargetCellIndexes() const {
    std::vector<int> targets;
    for (const auto& character : _characters) {
        for (const int target : character->RemainingTargets()) {
            if (std::ranges::find(targets, target) == targets.end()) {
                targets.push_back(target);
            }
        }
    }
    return targets;
}

// Plans all characters on the same set of daubed cells, and leaves out those that can't get any
// closer.
std::vector<PathCharacterMovement::Movement> PathCharacterMovement::GetMovements() const {
    const auto daubed = _card.GetDaubedCells();
    std::vector<Movement> movements;
    for (const auto& character : _characters) {
        if (auto path = character->FindMovement(daubed); !path.empty()) {
            movements.push_back({character, std::move(path)});
        }
    }
    return movements;
}

// The path must not be empty, as its last cell becomes the destination. It begins with the current
// cell, so the positions do too.
Task<> PathCharacterMovement::MoveCharacterAsync(Ref<PathCharacter> character, std::vector<int> path,
                                                 CancellationToken token) {
    std::vector<Vector3> positions;
    for (const int cell : path) {
        positions.push_back(_card.GetCellPosition(cell));
    }
    return MoveCharacterAsync(std::move(character), std::move(positions), path.back(), std::move(token));
}

Task<> PathCharacterMovement::MoveCharacterAsync(Ref<PathCharacter> character, std::vector<Vector3> positions,
                                                 int destination, CancellationToken token) {
    co_await character->View->MoveAsync(std::move(positions), token);
    // When cancelled, the character keeps its old cell, and the callers' steps after the walk
    // don't run.
    token.ThrowIfCancelled();
    character->CurrentCellIndex = destination;
}

Task<> PathCharacterMovement::TryHideCharacterAsync(Ref<PathCharacter> character, CancellationToken token) {
    return character->HasRemainingTargets() ? ReadyTask() : HideCharacterAsync(std::move(character), std::move(token));
}

Task<> PathCharacterMovement::HideCharacterAsync(Ref<PathCharacter> character, CancellationToken token) {
    // Without targets FindMovement returns nothing, so a hidden character doesn't walk again, and
    // a shared goal no longer waits for it.
    character->DropRemainingTargets();
    // The insertion succeeds only the first time, so a character that was hidden on arrival isn't
    // hidden again with the rest of the card.
    return _hiddenCharacters.insert(character).second ? character->View->HideAsync(std::move(token)) : ReadyTask();
}

Task<> PathCharacterMovement::HideCharactersAsync(CancellationToken token) {
    std::vector<Task<>> hiding;
    for (const auto& character : _characters) {
        hiding.push_back(HideCharacterAsync(character, token));
    }
    return WhenAll(std::move(hiding));
}

namespace {

// Each character waits above its column until all of it is daubed, and then walks it in one go.
class PathColumnCharacterMovement final : public PathCharacterMovement {
public:
    PathColumnCharacterMovement(std::vector<Ref<PathCharacter>> characters, PathCardPlaces card, CellSet blocked)
        : PathCharacterMovement(std::move(characters), std::move(card)), _blocked(blocked) {}

    Task<> MoveAlongDaubedCellsAsync(CancellationToken token) override {
        const auto daubed = Card().GetDaubedCells();
        std::vector<Task<>> moving;
        for (const auto& character : Characters()) {
            if (!character->HasRemainingTargets()) {
                continue;
            }
            // Only the first remaining target is used, as the end of the column to walk.
            auto path = PathColumnReachability::FindPath(character->CurrentCellIndex,
                                                         character->RemainingTargets().front(), daubed, _blocked);
            if (!path.empty()) {
                moving.push_back(MoveAndCompleteColumnAsync(character, std::move(path), token));
            }
        }
        return WhenAll(std::move(moving));
    }
    // The character starts at the header over its start cell, not on the cell itself.
    Vector3 GetInitialWorldPosition(const PathCharacter& character) const override {
        return Card().GetHeaderPosition(character.CurrentCellIndex);
    }
    // Reports no targets, so the card controller loads no views for them, and collecting one there
    // does nothing.
    std::vector<int> GetTargetCellIndexes() const override { return {}; }

private:
    Task<> MoveAndCompleteColumnAsync(Ref<PathCharacter> character, std::vector<int> path, CancellationToken token) {
        // Starts the walk at the header, where the character has been waiting, and adds the cells
        // of the path after it.
        std::vector<Vector3> positions{Card().GetHeaderPosition(character->CurrentCellIndex)};
        for (const int cell : path) {
            positions.push_back(Card().GetCellPosition(cell));
        }
        co_await MoveCharacterAsync(character, std::move(positions), path.back(), token);
        if (character->TryReachTarget(path.back())) {
            co_await Card().CollectTargetAsync(path.back(), token);
            co_await TryHideCharacterAsync(character, token);
        }
    }

    CellSet _blocked;
};

// Each character walks for itself, from target to target. When it has reached enough targets for a bingo it stops, so
// that the bingo is shown first.
class PathIndependentCharacterMovement final : public PathCharacterMovement {
public:
    using PathCharacterMovement::PathCharacterMovement;

    Task<> MoveAlongDaubedCellsAsync(CancellationToken token) override {
        std::vector<Task<>> moving;
        // The characters are started together, and none waits for another one's targets.
        for (auto& [character, path] : GetMovements()) {
            moving.push_back(MoveAndCollectAsync(character, std::move(path), token));
        }
        return WhenAll(std::move(moving));
    }

private:
    Task<> MoveAndCollectAsync(Ref<PathCharacter> character, std::vector<int> path, CancellationToken token) {
        while (!path.empty()) {
            // The path is moved away here, but it is either assigned again below or not read any
            // more.
            co_await MoveCharacterAsync(character, std::move(path), token);
            // Stopped on the way, with targets still ahead. There is nothing to collect, and the
            // character must stay visible for its next walk.
            if (!character->TryReachTarget(character->CurrentCellIndex)) {
                co_return;
            }
            co_await Card().CollectTargetAsync(character->CurrentCellIndex, token);
            token.ThrowIfCancelled();
            // With two targets required, the first leaves 1 % 2 = 1 and the character walks on,
            // while the second leaves 0 and it stops. A later call goes on from there to the
            // targets that remain. The daubed cells are read again, so those daubed during the
            // walk count as well.
            path = character->HasReachedRequiredTargets() ? std::vector<int>()
                                                          : character->FindMovement(Card().GetDaubedCells());
        }
        co_await TryHideCharacterAsync(character, token);
    }
};

// The characters wait beside their common target until all of them can reach it, and step onto it together.
class PathSharedGoalCharacterMovement final : public PathCharacterMovement {
public:
    using PathCharacterMovement::PathCharacterMovement;

    // Walks in two phases: first everyone goes up to the cell before the goal, then those whose
    // group is complete step onto it at the same time.
    Task<> MoveAlongDaubedCellsAsync(CancellationToken token) override {
        auto movements = GetMovements();
        // Has to come before the first phase, because it shortens the paths that this phase walks.
        const auto finalSteps = TakeFinalSteps(movements);
        co_await MoveAllAsync(std::move(movements), token);
        std::vector<Movement> last;
        for (const auto& [character, goal] : finalSteps) {
            // After the first phase the character stands right beside the goal, so its current
            // cell and the goal make up the whole path.
            last.push_back({character, {character->CurrentCellIndex, goal}});
        }
        co_await MoveAllAsync(std::move(last), token);
        co_await CollectReachedGoalsAsync(token);
    }

private:
    // Cuts off the last step of each movement that ends on a target. Returns those of these steps that may be made now,
    // because all characters who want to reach the target can.
    std::vector<std::pair<Ref<PathCharacter>, int>> TakeFinalSteps(std::vector<Movement>& movements) const {
        std::vector<std::pair<Ref<PathCharacter>, int>> steps;
        for (const int goal : GetTargetCellIndexes()) {
            std::vector<Ref<PathCharacter>> arriving;
            for (auto& movement : movements) {
                if (!movement.Path.empty() && movement.Path.back() == goal) {
                    movement.Path.pop_back();
                    arriving.push_back(movement.Character);
                }
            }
            // Counts all who still want the goal, also those who can't walk now. If three want it
            // and two arrive, the two stop beside it. On the next call their path is just the step
            // from there to the goal, so they count as arriving again.
            const auto wanting = std::ranges::count_if(Characters(), [&](const auto& character) {
                return std::ranges::find(character->RemainingTargets(), goal) != character->RemainingTargets().end();
            });
            if (static_cast<std::size_t>(wanting) == arriving.size()) {
                for (const auto& character : arriving) {
                    steps.emplace_back(character, goal);
                }
            }
        }
        // A path cut from two cells to one holds only the current cell, so that character is
        // already in place and has no walk to make.
        std::erase_if(movements, [](const auto& movement) { return movement.Path.size() < 2; });
        return steps;
    }

    Task<> MoveAllAsync(std::vector<Movement> movements, CancellationToken token) {
        std::vector<Task<>> moving;
        for (auto& [character, path] : movements) {
            moving.push_back(MoveCharacterAsync(character, std::move(path), token));
        }
        return WhenAll(std::move(moving));
    }

    Task<> CollectReachedGoalsAsync(CancellationToken token) {
        std::vector<Ref<PathCharacter>> reached;
        // A set, because characters that share a goal reach it together and it shall be collected
        // once.
        std::set<int> goals;
        for (const auto& character : Characters()) {
            // False for characters that are still waiting or on their way, so they are neither
            // collected for nor hidden.
            if (character->TryReachTarget(character->CurrentCellIndex)) {
                reached.push_back(character);
                goals.insert(character->CurrentCellIndex);
            }
        }
        std::vector<Task<>> collecting;
        for (const int goal : goals) {
            collecting.push_back(Card().CollectTargetAsync(goal, token));
        }
        // The goals are collected to the end before any of the characters is hidden.
        co_await WhenAll(std::move(collecting));
        std::vector<Task<>> hiding;
        for (const auto& character : reached) {
            hiding.push_back(TryHideCharacterAsync(character, token));
        }
        co_await WhenAll(std::move(hiding));
    }
};

}  // namespace

// Makes one character for each start in the patterns and hands them to the variant for the
// mechanic.
Ref<PathCharacterMovement> PathCharacterMovement::Create(PathDtoMechanicType mechanic, const PathConfigModel& config,
                                                         PathCardPlaces card) {
    // Blocked endpoints keep a character from crossing the starts and targets of others. Its own
    // start is freed in its constructor, and its own targets can still be entered. With OneToX
    // nothing is blocked.
    const auto blocked = mechanic == PathDtoMechanicType::OneToX ? CellSet() : config.Endpoints();
    std::vector<Ref<PathCharacter>> characters;
    for (const auto& character : ResolveCharacters(config)) {
        characters.push_back(Make<PathCharacter>(character, blocked));
    }
    switch (mechanic) {
        case PathDtoMechanicType::Column:
            return Make<PathColumnCharacterMovement>(std::move(characters), std::move(card), blocked);
        case PathDtoMechanicType::XToOne:
            return Make<PathSharedGoalCharacterMovement>(std::move(characters), std::move(card));
        // Takes OneToX and any mechanic not named above.
        default:
            return Make<PathIndependentCharacterMovement>(std::move(characters), std::move(card));
    }
}

}  // namespace Kavo::Bingo::Path
