#pragma once

#include "Base/Random.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/BingoChecks.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/IPowerUpService.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundDataService.h"

// The server chose the cells of a power-up when it dealt the round; by now the player may have daubed them. Right
// before a power-up acts, its targets are moved where needed: in the round's own list, so that other power-ups keep off
// their new cells. Targets on a finished card go to an open one, as long as there is one.
namespace Kavo::Bingo::PowerUps {

using Targets = std::vector<Ref<Round::TargetDataModel>>;

// A target's place on the cards. It converts to false if the round has no such cell.
struct TargetPlace {
    Ref<BingoCards::IBingoCard> Card;
    Ref<BingoCards::ICardCell> Cell;
    explicit operator bool() const { return Cell != nullptr; }
};
TargetPlace FindTarget(const BingoCards::BingoCardList& cards, const Round::TargetDataModel& target);
// Returns the cells that a modifier with that experience daubs; null if the round has none.
Targets* FindTargetsOfExperience(const Ref<const Round::StartRoundDataModel>& round, int experienceId);

// Moves the targets of power-ups and modifiers that daub cells.
class IPowerUpDaubTargetsResolver {
public:
    struct Options {
        // Moves targets whose cells are daubed. Without it they stay, and only targets without a cell are removed.
        bool CanRematch = true;
        // Lets targets go to other cards even if their own is still open.
        bool CanUseOtherCards = false;
        // No target is moved to these cells.
        std::set<BingoCards::CardCellData> ExcludedCells = {};
    };
    virtual ~IPowerUpDaubTargetsResolver() = default;
    // Prefers cells that no other power-up aims at, and whose daub wins no bingo.
    virtual void Resolve(Targets& targets, const BingoCards::BingoCardList& cards, const Options& options) = 0;
};

// Moves the targets of power-ups that leave a modifier: they need a cell that has none. If a target changes its card,
// the cells that the modifier will daub go with it.
class IPowerUpModifierTargetsResolver {
public:
    virtual ~IPowerUpModifierTargetsResolver() = default;
    virtual void Resolve(Targets& targets, const BingoCards::BingoCardList& cards) = 0;
};

class PowerUpDaubTargetsResolver final : public Object, public IPowerUpDaubTargetsResolver {
public:
    PowerUpDaubTargetsResolver(Ref<IPowerUpService> powerUps, Ref<Round::IRoundDataService> roundData,
                               Ref<BingoCards::IXToGoChecker> xToGoChecker)
        : _powerUps(std::move(powerUps)), _roundData(std::move(roundData)), _xToGoChecker(std::move(xToGoChecker)) {}
    void Resolve(Targets& targets, const BingoCards::BingoCardList& cards, const Options& options) override;

private:
    std::set<BingoCards::CardCellData> FindOneToGoCells(const BingoCards::BingoCardList& cards) const;

    Ref<IPowerUpService> _powerUps;
    Ref<Round::IRoundDataService> _roundData;
    Ref<BingoCards::IXToGoChecker> _xToGoChecker;
    Random _random;
};

class PowerUpModifierTargetsResolver final : public Object, public IPowerUpModifierTargetsResolver {
public:
    PowerUpModifierTargetsResolver(Ref<IPowerUpService> powerUps, Ref<Round::IRoundDataService> roundData)
        : _powerUps(std::move(powerUps)), _roundData(std::move(roundData)) {}
    void Resolve(Targets& targets, const BingoCards::BingoCardList& cards) override;

private:
    Ref<IPowerUpService> _powerUps;
    Ref<Round::IRoundDataService> _roundData;
    Random _random;
};

}  // namespace Kavo::Bingo::PowerUps
