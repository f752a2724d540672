/*
 * Works out which cells a daub sets off and which bingos follow. `DaubChainCalculator` follows
 * modifiers from cell to cell, asking the trigger providers for targets, and yields a chain of
 * open cells. The bingo calculators overlay that chain on a card's daubed cells and count the
 * patterns that become complete, plus what modifiers contribute. The cards are only read, so many
 * possible shots can be tried on the same round.
 */
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/CellScores/DaubChains.h"

namespace Kavo::Bingo::LastChanceCannon {

Ref<CellModifierModel> ModifierChainTriggerProvider::FindChainTriggerModifier(const ICardCell& cell) const {
    if (!cell.IsModifierActive(_type)) {
        return nullptr;
    }
    // Relies on `IsModifierActive` being true only if the list holds a modifier of this type,
    // since the result of the search is dereferenced unchecked.
    return *std::ranges::find_if(cell.Modifiers(), [&](const auto& modifier) { return modifier->Type == _type; });
}

DaubChain ModifierChainTriggerProvider::GetChainTargets(const CellModifierModel& modifier,
                                                        const ExperienceModifiers& experience) const {
    auto found =
        std::ranges::find(experience, modifier.ExperienceId, &Round::ModifierExperienceDataModel::ExperienceId);
    DaubChain targets;
    // A modifier without an entry, or an entry without targets, sets off nothing.
    if (found != experience.end() && found->Details->Targets) {
        for (const auto& target : *found->Details->Targets) {
            targets.push_back({target->CardId, target->CellIndex});
        }
    }
    return targets;
}

DaubChain DaubChainCalculator::CalculateDaubedCells(const BingoCardList& cards,
                                                    const std::vector<Ref<ICardCell>>& startingCells,
                                                    const ExperienceModifiers& experience) const {
    DaubChain chain;
    std::vector<const ICardCell*> cells;
    auto add = [&](CardCellData data) {
        const auto* cell = FindOpenCell(cards, data);
        // Dropping cells that are in the chain already is also what ends the search when modifiers
        // target each other.
        if (cell && std::ranges::find(chain, data) == chain.end()) {
            chain.push_back(data);
            cells.push_back(cell);
        }
    };
    for (const auto& cell : startingCells) {
        add({cell->CardId(), cell->Index()});
    }
    // `cells` grows while this loop runs, so that targets of targets are followed too, nearest
    // first. It goes by index because adding may move the vector's storage.
    for (std::size_t i = 0; i < cells.size(); i++) {
        std::ranges::for_each(TargetsOf(*cells[i], experience), add);
    }
    return chain;
}

DaubChain DaubChainCalculator::TargetsOf(const ICardCell& cell, const ExperienceModifiers& experience) const {
    if (experience.empty()) {
        return {};
    }
    for (const auto& provider : _chainTriggerProviders) {
        // The first provider that finds a modifier with an id of 0 or more decides. A cell with
        // both a bomb and a candy thus sets off only the one whose provider comes first.
        if (auto modifier = provider->FindChainTriggerModifier(cell); modifier && modifier->ExperienceId >= 0) {
            return provider->GetChainTargets(*modifier, experience);
        }
    }
    return {};
}

int IDaubChainBingoCalculator::CalculateBingosFromChain(const DaubChain& chain, const BingoCardList& cards,
                                                        const PatternsByCard& patterns) const {
    int total = 0;
    for (const auto& [cardId, count] : CalculateBingosByCard(chain, cards, patterns)) {
        total += count;
    }
    return total;
}

OrderedMap<int, int> DaubChainBingoCalculatorBase::CalculateBingosByCard(const DaubChain& chain,
                                                                         const BingoCardList& cards,
                                                                         const PatternsByCard& patterns) const {
    OrderedMap<int, int> bingos;
    for (const auto& card : cards) {
        int count = CountCompleted(chain, *card, patterns);
        // Contributions are asked for on every card, even one that the chain doesn't touch.
        for (const auto& provider : _contributionProviders) {
            count += provider->GetBingoCount(card->Id(), chain, cards);
        }
        if (count > 0) {
            bingos.emplace(card->Id(), count);
        }
    }
    return bingos;
}

int DaubChainBingoCalculator::CountCompleted(const DaubChain& chain, const IBingoCard& card,
                                             const PatternsByCard& patterns) const {
    const auto daubed = DaubedWith(chain, card);
    // Cards outside the chain count 0 before their patterns are looked up. Patterns that the card
    // has completed earlier are left out, so only new bingos count.
    return !daubed ? 0 : static_cast<int>(std::ranges::count_if(patterns.at(card.Id()), [&](const auto& pattern) {
        return daubed->ContainsAll(pattern) && !card.CompletedBingoPatterns().contains(pattern);
    }));
}

const ICardCell* FindOpenCell(const BingoCardList& cards, CardCellData data) {
    auto card = std::ranges::find(cards, data.CardId, [](const auto& candidate) { return candidate->Id(); });
    if (card == cards.end()) {
        return nullptr;
    }
    // The server may name cells that the round doesn't have.
    auto cell = (*card)->CellsByIndexes().find(data.CellIndex);
    return cell == (*card)->CellsByIndexes().end() || IsDaubed(*cell->second) ? nullptr : cell->second.get();
}

// Indexes must run from 0 to the number of cells less one: `Add` throws beyond that, while
// `Contains` just returns false.
DaubedCells::DaubedCells(const IBingoCard& card) : _isDaubed(card.Cells().size()) {
    for (const auto& cell : card.Cells()) {
        if (IsDaubed(*cell)) {
            Add(cell->Index());
        }
    }
}

bool DaubedCells::ContainsAll(const BingoPattern& pattern) const {
    return std::ranges::all_of(pattern.Indexes(), [this](int index) { return Contains(index); });
}

std::optional<DaubedCells> DaubedWith(const DaubChain& chain, const IBingoCard& card) {
    std::optional<DaubedCells> daubed;
    for (const auto& cell : chain) {
        if (cell.CardId == card.Id()) {
            // The card's cells are copied only once the chain turns out to have one on it, which
            // spares the work for all other cards.
            if (!daubed) {
                daubed.emplace(card);
            }
            daubed->Add(cell.CellIndex);
        }
    }
    return daubed;
}

// For a pattern of cells 0 to 4, daubs on 0 to 3 give 4. Daubs on 0 to 2 give nothing, as the
// second gap ends the search, and so do daubs on all five.
std::optional<int> DaubedCells::OnlyMissingIndex(const BingoPattern& pattern) const {
    std::optional<int> missing;
    for (int index : pattern.Indexes()) {
        if (!Contains(index)) {
            if (missing) {
                return std::nullopt;
            }
            missing = index;
        }
    }
    return missing;
}

std::vector<OneToGoCell> BingoOneToGoOpportunityChecker::CheckBingo(const IBingoCard& card,
                                                                    const BingoPatternList& patterns) const {
    DaubedCells daubed(card);
    std::vector<OneToGoCell> cells;
    for (const auto& pattern : patterns) {
        auto missing = daubed.OnlyMissingIndex(pattern);
        if (!missing || card.CompletedBingoPatterns().contains(pattern)) {
            continue;
        }
        // Patterns that lack the same cell share one entry: if a row and a column both lack cell
        // 4, the result is cell 4 with a count of 2.
        auto found = std::ranges::find(cells, *missing, &OneToGoCell::CellIndex);
        if (found == cells.end()) {
            cells.push_back({*missing, 1});
        } else {
            found->BingoCount++;
        }
    }
    return cells;
}

}  // namespace Kavo::Bingo::LastChanceCannon
