#pragma once

#include "Base/Random.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/BingoChecks.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/IPowerUpService.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundDataService.h"

// The server chose the cells of a power-up when it dealt the round; by now the player may have daubed them. Right
// before a power-up acts, its targets are mended: in the round's own list, so that the others keep off their new cells.
// Those of a finished card go to an open one, as long as there is one.
namespace Kavo::Bingo::PowerUps {

using Targets = std::vector<Ref<Round::TargetDataModel>>;

// A target's place on the cards. False if the round has no such cell.
struct TargetPlace {
    Ref<BingoCards::IBingoCard> Card;
    Ref<BingoCards::ICardCell> Cell;
    explicit operator bool() const { return Cell != nullptr; }
};
TargetPlace FindTarget(const BingoCards::BingoCardList& cards, const Round::TargetDataModel& target);
// What a modifier with that experience daubs. Null if the round has none.
Targets* FindTargetsOfExperience(const Ref<const Round::StartRoundDataModel>& round, int experienceId);

// For what daubs its targets.
class IPowerUpDaubTargetsResolver {
public:
    struct Options {
        // Moves targets whose cells are daubed; without it they stay, and only those without a cell go.
        bool CanRematch = true;
        // Also for targets of open cards.
        bool CanUseOtherCards = false;
        // Nothing is moved there.
        std::set<BingoCards::CardCellData> ExcludedCells = {};
    };
    virtual ~IPowerUpDaubTargetsResolver() = default;
    // Prefers cells that nobody else aims at, and whose daub wins nothing that the server didn't plan.
    virtual void Resolve(Targets& targets, const BingoCards::BingoCardList& cards, const Options& options) = 0;
};

// For what leaves a modifier on its targets: they need a cell that has none. Where one changes its card, the cells that
// the modifier will daub go with it.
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
