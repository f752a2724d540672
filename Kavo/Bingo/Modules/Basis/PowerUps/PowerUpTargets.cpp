/*
 * Moves a power-up's targets to cells that still suit it, changing the given list in place. Both
 * resolvers first drop targets without a cell, then shift those on finished cards to an open card,
 * then collect the targets whose cell won't do, and finally draw a new cell at random from the
 * best ones left. They differ in what makes a cell good: daubs avoid cells that win a bingo, while
 * modifiers need a cell without a modifier. A target for which no cell is found stays where it is,
 * and a warning is reported.
 */
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpTargets.h"

namespace Kavo::Bingo::PowerUps {

using namespace BingoCards;

static const ClassLogger Log("PowerUpTargets");

using CellKeys = std::set<CardCellData>;

static CardCellData KeyOf(const ICardCell& cell) {
    return {cell.CardId(), cell.Index()};
}

static bool IsTaken(const ICardCell& cell) {
    return cell.IsPredaubed() || cell.DaubState().IsDaubed;
}

// If the card is unknown, both parts of the result are null. If just the cell is unknown, the card
// is set, but the result still converts to false.
TargetPlace FindTarget(const BingoCardList& cards, const Round::TargetDataModel& target) {
    auto card = std::ranges::find(cards, target.CardId, [](const auto& each) { return each->Id(); });
    if (card == cards.end()) {
        return {};
    }
    const auto& cells = (*card)->CellsByIndexes();
    auto cell = cells.find(target.CellIndex);
    return {*card, cell == cells.end() ? nullptr : cell->second};
}

// The result points into the round's own data, so a change made through it changes the round. The
// first modifier with that id decides, even if it has no targets.
Targets* FindTargetsOfExperience(const Ref<const Round::StartRoundDataModel>& round, int experienceId) {
    if (!round || !round->Experience || !round->Experience->Modifiers) {
        return nullptr;
    }
    const auto& all = *round->Experience->Modifiers;
    auto found = std::ranges::find(all, experienceId, &Round::ModifierExperienceDataModel::ExperienceId);
    return found != all.end() && found->Details && found->Details->Targets ? &*found->Details->Targets : nullptr;
}

// Has to run before the other steps: they use the card and cell that FindTarget returns without
// checking them for null.
static void DropMissing(Targets& targets, const BingoCardList& cards) {
    std::erase_if(targets, [&](const auto& target) {
        if (FindTarget(cards, *target)) {
            return false;
        }
        ErrorHandler::Report(
            Errors::Bingo::PowerUps::CardNotFoundWarning,
            Text::Format("Power-up target not found. CardId: {0}, index: {1}", target->CardId, target->CellIndex));
        return true;
    });
}

// Returns the cells that the round's other power-ups aim at, those that were used included.
static CellKeys FindReserved(const IPowerUpService& powerUps, const Targets& own) {
    CellKeys reserved;
    for (const auto& powerUp : powerUps.PowerUpsCollection()) {
        // The power-up's own list is recognised by its address, not by its contents. A copy of the
        // list would count as another power-up's, and its own cells would be reserved against it.
        if (!powerUp->Details || !(*powerUp->Details)->Targets || &*(*powerUp->Details)->Targets == &own) {
            continue;
        }
        for (const auto& target : *(*powerUp->Details)->Targets) {
            reserved.insert({target->CardId, target->CellIndex});
        }
    }
    return reserved;
}

// Returns the targets that have to move: their cell won't do, or another target has it already. Adds the cells of all
// targets to `claimed`.
template <class TCondition>
static Targets FindToReplace(const Targets& targets, const BingoCardList& cards, CellKeys& claimed,
                             TCondition shouldReplace) {
    Targets found;
    for (const auto& target : targets) {
        auto place = FindTarget(cards, *target);
        // Of several targets on one cell, the first in the list keeps it and the later ones have
        // to move. The cells of targets that will move are claimed as well, so nobody is sent to a
        // cell that has just been given up.
        bool isFirst = claimed.insert(KeyOf(*place.Cell)).second;
        if (!isFirst || shouldReplace(target, *place.Cell)) {
            found.push_back(target);
        }
    }
    return found;
}

// Returns the cells that can still become a target. Finished cards have none: they take no daub any more, and what the
// player paid for would be lost there.
static std::vector<Ref<ICardCell>> FindFree(const BingoCardList& cards, const CellKeys& claimed,
                                            const CellKeys& excluded = {}) {
    std::vector<Ref<ICardCell>> free;
    for (const auto& card : cards) {
        if (card->IsActive()) {
            std::ranges::copy_if(card->Cells(), std::back_inserter(free), [&](const auto& cell) {
                return !IsTaken(*cell) && !claimed.contains(KeyOf(*cell)) && !excluded.contains(KeyOf(*cell));
            });
        }
    }
    return free;
}

struct MovedTarget {
    Ref<Round::TargetDataModel> Target;
    int OldCardId = 0;
};
// Moves all targets on finished cards to one open card, the one with the most free cells. They keep their place there.
static std::vector<MovedTarget> LeaveFinishedCards(const Targets& targets, const BingoCardList& cards) {
    // The power-up's own cells don't count as spare. An open card with 6 free cells, 2 of them its
    // own targets, counts 4 and loses to one with 5 free cells.
    CellKeys own;
    std::vector<MovedTarget> moved;
    for (const auto& target : targets) {
        own.insert({target->CardId, target->CellIndex});
        if (!FindTarget(cards, *target).Card->IsActive()) {
            moved.push_back({target, target->CardId});
        }
    }
    if (moved.empty()) {
        return {};
    }
    const auto countSpare = [&](const auto& card) { return FindFree({card}, own).size(); };
    const auto open = std::ranges::max_element(cards, {}, countSpare);
    // Finished cards count zero, so a best count of zero means that no open card has room. The
    // targets then stay where they are.
    if (countSpare(*open) == 0) {
        return {};
    }
    // Just the card changes, so two targets can meet: cells 5 of cards 1 and 2 both become cell 5
    // of card 3. FindToReplace then picks the second one to move again.
    for (const auto& each : moved) {
        each.Target->CardId = (*open)->Id();
    }
    return moved;
}

// Moves the target to any of the candidates, which then isn't free any more. Returns false if there is none.
static bool Move(Round::TargetDataModel& target, const std::vector<Ref<ICardCell>>& candidates,
                 std::vector<Ref<ICardCell>>& free, Random& random) {
    if (candidates.empty()) {
        return false;
    }
    auto cell = candidates[static_cast<std::size_t>(random.Next(static_cast<int>(candidates.size())))];
    Log->Info(Text::Format("Target replaced. CardId: {0}, index: {1} -> CardId: {2}, index: {3}", target.CardId,
                           target.CellIndex, cell->CardId(), cell->Index()));
    target.CardId = cell->CardId();
    target.CellIndex = cell->Index();
    // Keeps the next targets of the same list from drawing this cell.
    std::erase(free, cell);
    return true;
}

// Asks the checker about each card with that card's own patterns and keeps the cell indexes it
// returns. Finished cards are asked as well, but FindFree offers none of their cells.
CellKeys PowerUpDaubTargetsResolver::FindOneToGoCells(const BingoCardList& cards) const {
    CellKeys found;
    for (const auto& card : cards) {
        for (const auto& [index, count] :
             _xToGoChecker->Check(card, _roundData->GetBingoPatternsForCard(card->Id()), 1)) {
            found.insert({card->Id(), index});
        }
    }
    return found;
}

void PowerUpDaubTargetsResolver::Resolve(Targets& targets, const BingoCardList& cards, const Options& options) {
    DropMissing(targets, cards);
    // The targets may then still lie on daubed cells or finished cards.
    if (!options.CanRematch) {
        return;
    }
    const auto moved = LeaveFinishedCards(targets, cards);
    CellKeys claimed;
    // A target that came from a finished card is replaced even if its new cell is free, so that it
    // gets a cell by rank. The cell with its old index is claimed and serves just as a fallback if
    // there is no candidate.
    auto toReplace = FindToReplace(targets, cards, claimed, [&](const auto& target, const ICardCell& cell) {
        return IsTaken(cell) || std::ranges::find(moved, target, &MovedTarget::Target) != moved.end();
    });
    if (toReplace.empty()) {
        return;
    }
    // Worked out once, before the loop: the moves below change this power-up's targets, and those
    // aren't part of the set.
    const auto reserved = FindReserved(*_powerUps, targets);
    const auto oneToGo = FindOneToGoCells(cards);
    auto free = FindFree(cards, claimed, options.ExcludedCells);
    for (const auto& target : toReplace) {
        // The lowest rank wins. Tuples compare from left to right and false comes before true, so
        // the first criterion outweighs all others together: a cell that would win a bingo
        // (0,1,0,0) still beats one that another power-up aims at (1,0,0,0). Staying on the same
        // card counts least.
        auto rank = [&](const Ref<ICardCell>& cell) {
            return std::tuple(reserved.contains(KeyOf(*cell)), oneToGo.contains(KeyOf(*cell)),
                              !cell->Modifiers().empty(), cell->CardId() != target->CardId);
        };
        auto candidates = free;
        if (!options.CanUseOtherCards) {
            // A target from a finished card already has the id of its new card here, so it is kept
            // to that one.
            std::erase_if(candidates, [&](const auto& cell) { return cell->CardId() != target->CardId; });
        }
        if (!candidates.empty()) {
            // All cells that share the best rank stay in, and Move draws among them.
            auto best = rank(*std::ranges::min_element(candidates, {}, rank));
            std::erase_if(candidates, [&](const auto& cell) { return rank(cell) != best; });
        }
        if (!Move(*target, candidates, free, _random)) {
            ErrorHandler::Report(Errors::Bingo::PowerUps::DaubTargetRematchFailedWarning,
                                 Text::Format("No cell to rematch daub target. CardId: {0}, index: {1}", target->CardId,
                                              target->CellIndex));
        }
    }
}

void PowerUpModifierTargetsResolver::Resolve(Targets& targets, const BingoCardList& cards) {
    DropMissing(targets, cards);
    // The cells that the modifier will daub follow it to the new card and keep their index: if the
    // target went from card 1 to card 3, a daub of cell 12 on card 1 becomes cell 12 on card 3.
    for (const auto& [target, oldCardId] : LeaveFinishedCards(targets, cards)) {
        if (auto* daubed = FindTargetsOfExperience(_roundData->RoundData(), target->ExperienceId)) {
            for (const auto& each : *daubed) {
                each->CardId = each->CardId == oldCardId ? target->CardId : each->CardId;
            }
        }
    }
    CellKeys claimed;
    // Unlike with daubs, a target that changed its card may keep its index there if that cell is
    // open, without a modifier and not claimed by an earlier target.
    auto toReplace = FindToReplace(targets, cards, claimed, [](const auto&, const ICardCell& cell) {
        return IsTaken(cell) || !cell.Modifiers().empty();
    });
    if (toReplace.empty()) {
        return;
    }
    const auto reserved = FindReserved(*_powerUps, targets);
    auto free = FindFree(cards, claimed);
    for (const auto& target : toReplace) {
        // A cell with a modifier is taken only if another power-up aims at it anyway.
        std::vector<Ref<ICardCell>> unreserved;
        std::vector<Ref<ICardCell>> empty;
        std::vector<Ref<ICardCell>> occupied;
        for (const auto& cell : free) {
            // The new cell has to be on the target's present card, where the cells that its
            // modifier daubs are.
            if (cell->CardId() != target->CardId) {
                continue;
            }
            bool isReserved = reserved.contains(KeyOf(*cell));
            if (!cell->Modifiers().empty()) {
                if (isReserved) {
                    occupied.push_back(cell);
                }
                continue;
            }
            empty.push_back(cell);
            if (!isReserved) {
                unreserved.push_back(cell);
            }
        }
        // First choice are cells without a modifier that no other power-up aims at, then those
        // without a modifier that one does aim at, and last those that have a modifier and are
        // aimed at.
        const auto& candidates = !unreserved.empty() ? unreserved : !empty.empty() ? empty : occupied;
        if (!Move(*target, candidates, free, _random)) {
            ErrorHandler::Report(Errors::Bingo::PowerUps::ModifierTargetRematchFailedWarning,
                                 Text::Format("No cell to rematch modifier target. CardId: {0}, index: {1}",
                                              target->CardId, target->CellIndex));
        }
    }
}

}  // namespace Kavo::Bingo::PowerUps
