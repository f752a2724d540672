#pragma once

#include "Kavo/Bingo/Modules/Plugins/Path/PathCharacter.h"

namespace Kavo::Bingo::Path {

// What the movement knows of its card.
struct PathCardPlaces {
    std::function<CellSet()> GetDaubedCells;
    std::function<Vector3(int cellIndex)> GetCellPosition;
    // Returns the place above the cell's column, where a character waits that walks down the whole column.
    std::function<Vector3(int cellIndex)> GetHeaderPosition;
    std::function<Task<>(int cellIndex, CancellationToken token)> CollectTargetAsync;
};

// Moves the characters of one card, by the rules of the room's variant. Callers start one movement at a time.
class PathCharacterMovement : public Object {
public:
    PathCharacterMovement(std::vector<Ref<PathCharacter>> characters, PathCardPlaces card)
        : _characters(std::move(characters)), _card(std::move(card)) {}
    static Ref<PathCharacterMovement> Create(PathDtoMechanicType mechanic, const PathConfigModel& config,
                                             PathCardPlaces card);

    const std::vector<Ref<PathCharacter>>& Characters() const { return _characters; }
    // Moves the characters as far as the daubed cells allow, and hides those that have reached their last target.
    virtual Task<> MoveAlongDaubedCellsAsync(CancellationToken token) = 0;
    virtual Vector3 GetInitialWorldPosition(const PathCharacter& character) const {
        return _card.GetCellPosition(character.CurrentCellIndex);
    }
    // Returns the cells on which a target is shown, each once.
    virtual std::vector<int> GetTargetCellIndexes() const;
    Task<> HideCharactersAsync(CancellationToken token);

protected:
    struct Movement {
        Ref<PathCharacter> Character;
        std::vector<int> Path;
    };

    const PathCardPlaces& Card() const { return _card; }
    // Returns the movements of the characters that can get nearer to a target.
    std::vector<Movement> GetMovements() const;
    Task<> MoveCharacterAsync(Ref<PathCharacter> character, std::vector<int> path, CancellationToken token);
    Task<> MoveCharacterAsync(Ref<PathCharacter> character, std::vector<Vector3> positions, int destination,
                              CancellationToken token);
    // Hides the character unless it has targets left.
    Task<> TryHideCharacterAsync(Ref<PathCharacter> character, CancellationToken token);

private:
    Task<> HideCharacterAsync(Ref<PathCharacter> character, CancellationToken token);

    std::vector<Ref<PathCharacter>> _characters;
    std::set<Ref<PathCharacter>> _hiddenCharacters;
    PathCardPlaces _card;
};

}  // namespace Kavo::Bingo::Path
