#pragma once

#include "Kavo/Bingo/Modules/Plugins/Path/PathCharacter.h"

namespace Kavo::Bingo::Path {

// What the movement knows of its card.
struct PathCardPlaces {
    std::function<CellSet()> GetDaubedCells;
    std::function<Vector3(int cellIndex)> GetCellPosition;
    // Above the card, where those who walk down a column wait.
    std::function<Vector3(int cellIndex)> GetHeaderPosition;
    std::function<Task<>(int cellIndex, CancellationToken token)> CollectTargetAsync;
};

// Walks the characters of one card, by the room's variant. One movement at a time.
class PathCharacterMovement : public Object {
public:
    PathCharacterMovement(std::vector<Ref<PathCharacter>> characters, PathCardPlaces card)
        : _characters(std::move(characters)), _card(std::move(card)) {}
    static Ref<PathCharacterMovement> Create(PathDtoMechanicType mechanic, const PathConfigModel& config,
                                             PathCardPlaces card);

    const std::vector<Ref<PathCharacter>>& Characters() const { return _characters; }
    // As far as the daubed cells allow. Who has reached the last target is gone.
    virtual Task<> MoveAlongDaubedCellsAsync(CancellationToken token) = 0;
    virtual Vector3 GetInitialWorldPosition(const PathCharacter& character) const {
        return _card.GetCellPosition(character.CurrentCellIndex);
    }
    // Each once; those that are seen.
    virtual std::vector<int> GetTargetCellIndexes() const;
    Task<> HideCharactersAsync(CancellationToken token);

protected:
    struct Movement {
        Ref<PathCharacter> Character;
        std::vector<int> Path;
    };

    const PathCardPlaces& Card() const { return _card; }
    // Of those who can get nearer to a target.
    std::vector<Movement> GetMovements() const;
    Task<> MoveCharacterAsync(Ref<PathCharacter> character, std::vector<int> path, CancellationToken token);
    Task<> MoveCharacterAsync(Ref<PathCharacter> character, std::vector<Vector3> positions, int destination,
                              CancellationToken token);
    // Unless it still wants something.
    Task<> TryHideCharacterAsync(Ref<PathCharacter> character, CancellationToken token);

private:
    Task<> HideCharacterAsync(Ref<PathCharacter> character, CancellationToken token);

    std::vector<Ref<PathCharacter>> _characters;
    std::set<Ref<PathCharacter>> _hiddenCharacters;
    PathCardPlaces _card;
};

}  // namespace Kavo::Bingo::Path
