/*
 * Chooses the cell that a cannon shot hits on each card, so that together the hits win what one of
 * the shot's outcomes asks for. GetTargets has the cells scored and tries the outcomes in their
 * order, handing each to Search::Meet. Meet collects combinations of winning cells with Combine,
 * and Arrange and Choose fill in the other cards by backtracking, while Check recounts the real
 * bingos. If no outcome can be met, Fallback takes the best cell of each card without counting
 * bingos. The searches are bounded, so an outcome may be given up although some untried choice
 * would meet it.
 */
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/LastChanceCannonTargetCalculator.h"

namespace Kavo::Bingo::LastChanceCannon {

static const ClassLogger Log("LastChanceCannonTargetingLogger");

namespace {

// These limits are generous: an outcome that can be met is met after a few dozen checks.
constexpr int MaxChecksPerOutcome = 3000;
// Once this many combinations are held, Combine goes no deeper. This keeps many cards with many
// winning cells from making the search explode.
constexpr std::size_t MaxCombinations = 3000;

using Cells = std::vector<const CellScoreModel*>;
using ScoreOf = int CellScoreModel::*;

// A number of cards with a bingo and the number of bingos on them together: {2, 3} means two
// winning cards, one of which has a second bingo. Both numbers must match for an outcome to be
// met.
struct Bingos {
    int Cards = 0;
    int Total = 0;
    bool operator==(const Bingos&) const = default;
};

std::string ToText(const std::vector<CardCellData>& targets) {
    std::string text;
    for (const auto& target : targets) {
        text += Text::Format("{0}card {1} -> cell {2}", text.empty() ? "" : ", ", target.CardId, target.CellIndex);
    }
    return text;
}

// Puts the highest scores first, and shuffles items with equal scores.
template <class T, class TScore>
void Order(std::vector<T>& items, TScore scoreOf, Random& random) {
    std::ranges::stable_sort(items, std::greater(), scoreOf);
    std::vector<std::pair<int, T>> drawn;
    for (auto first = items.begin(); first != items.end();) {
        // Finds the end of the run of equal scores before any item is moved out, because scoreOf
        // needs the items intact. With the scores 7, 7 and 3, the first run holds the two sevens
        // and the second only the 3.
        auto last =
            std::find_if(first, items.end(), [&](const auto& item) { return scoreOf(item) != scoreOf(*first); });
        drawn.clear();
        for (auto& item : std::ranges::subrange(first, last)) {
            drawn.emplace_back(random.Next(std::numeric_limits<int>::max()), std::move(item));
        }
        // Compares the random draws alone, so the items themselves need no order.
        std::ranges::stable_sort(drawn, {}, &std::pair<int, T>::first);
        // Writing the items back also moves `first` to the start of the next run, which is what
        // ends the outer loop.
        for (auto& [draw, item] : drawn) {
            *first++ = std::move(item);
        }
    }
}

// Plans one shot.
class Search {
public:
    // Keeps references to its arguments, and pointers to the cells in `scored`. They must all
    // outlive the search, and `scored` must not change meanwhile.
    Search(const BingoCardList& cards, const PatternsByCard& patterns, const ExperienceModifiers& experience,
           const ScoredCells& scored, const IDaubChainCalculator& chains, const IDaubChainBingoCalculator& bingos,
           Random& random)
        : _cards(cards),
          _patterns(patterns),
          _experience(experience),
          _scored(scored),
          _chains(chains),
          _bingos(bingos),
          _random(random) {
        for (const auto& [cardId, cells] : scored) {
            Cells winning;
            for (const auto& cell : cells) {
                if (cell.BingoCount > 0) {
                    winning.push_back(&cell);
                }
            }
            if (!winning.empty()) {
                _opportunities.emplace(cardId, std::move(winning));
            }
        }
    }

    // Counts the cards on which a single cell wins something by itself. GetTargets uses it as the
    // limit for the number of cards that can be asked to win.
    int CardsWithOpportunity() const { return static_cast<int>(_opportunities.size()); }

    // Returns targets that win exactly what is wanted; nothing if no choice that was tried does.
    std::optional<std::vector<CardCellData>> Meet(Bingos wanted, ScoreOf score) {
        // Each outcome gets the full number of checks, so a costly failure doesn't take chances
        // away from the next one.
        _checksLeft = MaxChecksPerOutcome;
        std::vector<Cells> combinations;
        // When no bingo is wanted, one empty combination stands for "no winning cell", so that
        // Arrange still runs and picks a cell for the cards.
        if (wanted.Cards == 0) {
            combinations.emplace_back();
        } else {
            Cells current;
            Combine(wanted, 0, current, combinations);
            // Combinations with the highest sum of scores come first and equal sums are shuffled.
            // As the first success is returned, this order decides which targets win.
            Order(
                combinations,
                [&](const Cells& cells) {
                    int total = 0;
                    for (const auto* cell : cells) {
                        total += cell->*score;
                    }
                    return total;
                },
                _random);
        }
        for (const auto& combination : combinations) {
            if (_checksLeft <= 0) {
                break;
            }
            if (auto targets = Arrange(combination, wanted, score)) {
                return targets;
            }
        }
        Log->Info(Text::Format("No arrangement satisfied the outcome among {0} bingo-target combination(s)",
                               combinations.size()));
        return std::nullopt;
    }

    // Returns the best cell of each card, whatever they win together.
    std::vector<CardCellData> Fallback() {
        std::vector<CardCellData> targets;
        for (const auto& [cardId, cells] : _scored) {
            auto winning = _opportunities.find(cardId);
            const bool isWinning = winning != _opportunities.end();
            // This is a copy, so ordering the candidates leaves _opportunities as it was. A card
            // without any winning cell offers all its cells and is judged by the no-bingo score.
            auto candidates = isWinning ? winning->second : Pointers(cells);
            if (!candidates.empty()) {
                OrderByScore(candidates, isWinning ? &CellScoreModel::Score : &CellScoreModel::NoBingoScore);
                targets.push_back({cardId, candidates.front()->CellIndex});
            }
        }
        return targets;
    }

private:
    static Cells Pointers(const std::vector<CellScoreModel>& cells) {
        Cells pointers;
        for (const auto& cell : cells) {
            pointers.push_back(&cell);
        }
        return pointers;
    }

    void OrderByScore(Cells& cells, ScoreOf score) {
        Order(cells, [score](const CellScoreModel* cell) { return cell->*score; }, _random);
    }

    // Collects the combinations of winning cells that meet `wanted`: one cell on each of so many cards, with so many
    // bingos in total.
    void Combine(Bingos wanted, std::size_t card, Cells& current, std::vector<Cells>& combinations) const {
        // A cell in _opportunities wins at least one bingo, so a total smaller than the number of
        // cards can't be reached: {2, 1} is dropped at once.
        if (wanted.Cards == 0 || wanted.Total < wanted.Cards || combinations.size() >= MaxCombinations) {
            // Only an exact match is kept. If the cards are used up but a bingo is left over, as
            // in {0, 1}, the combination is dropped.
            if (wanted == Bingos()) {
                combinations.push_back(current);
            }
            return;
        }
        if (card >= _opportunities.size()) {
            return;
        }
        // First leaves this card out, then tries its winning cells one by one. This way every set
        // of cards can come up, and none uses a card twice.
        Combine(wanted, card + 1, current, combinations);
        for (const auto* cell : _opportunities.nth(card)->second) {
            if (cell->BingoCount <= wanted.Total) {
                current.push_back(cell);
                // Taking a cell with 2 bingos from {2, 3} leaves {1, 1} for the cards that follow.
                // The cell is removed again afterwards, because `current` is shared by all levels.
                Combine({wanted.Cards - 1, wanted.Total - cell->BingoCount}, card + 1, current, combinations);
                current.pop_back();
            }
        }
    }

    // Adds a cell of each other card to the combination, so that all together win exactly what is wanted. Cells with
    // the best scores are tried first.
    std::optional<std::vector<CardCellData>> Arrange(const Cells& combination, Bingos wanted, ScoreOf score) {
        std::vector<Cells> choices;
        std::vector<Ref<ICardCell>> daubs;
        for (const auto& [cardId, cells] : _scored) {
            auto fixed = std::ranges::find(combination, cardId, [](const auto* cell) { return cell->CardId; });
            if (fixed != combination.end()) {
                // The card has this one choice, and its daub is already in the list when Choose
                // starts.
                choices.push_back({*fixed});
                daubs.push_back(CellOf(**fixed));
                continue;
            }
            auto all = Pointers(cells);
            auto quiet = all;
            std::erase_if(quiet, [](const auto* cell) { return cell->BingoCount > 0; });
            // Cells that win nothing by themselves are preferred, because the combination already
            // brings the wanted bingos. Only a card without such cells offers its winning ones.
            auto& choice = quiet.empty() ? all : quiet;
            // A card without scored cells is left out of the choices, so it gets no target and
            // doesn't block the rest.
            if (!choice.empty()) {
                OrderByScore(choice, score);
                choices.push_back(std::move(choice));
            }
        }
        std::vector<CardCellData> targets;
        // The fixed cells are counted together, because what they set off can win something other
        // than the sum of their own bingos. Choose starts from this result.
        const auto bingos = Check(daubs);
        return Choose(choices, combination, wanted, bingos, daubs, targets) ? std::optional(std::move(targets))
                                                                            : std::nullopt;
    }

    // Chooses a cell of each remaining card. Gives up a choice that wins too much, because further daubs take no bingo
    // away.
    bool Choose(const std::vector<Cells>& choices, const Cells& combination, Bingos wanted, Bingos reached,
                std::vector<Ref<ICardCell>>& daubs, std::vector<CardCellData>& targets) {
        if (reached.Cards > wanted.Cards || reached.Total > wanted.Total) {
            return false;
        }
        // The number of targets is also the place of the card to choose for, so equal sizes mean
        // that each card in the choices has its cell.
        if (targets.size() == choices.size()) {
            return reached == wanted;
        }
        for (const auto* cell : choices[targets.size()]) {
            // A fixed cell is already among the daubs and in `reached`, so it needs neither a new
            // daub nor a check.
            const bool isFixed = std::ranges::find(combination, cell) != combination.end();
            // Without checks left, only fixed cells may still be added. A choice that used the
            // last check can thus be completed if only fixed cards remain.
            if (_checksLeft <= 0 && !isFixed) {
                return false;
            }
            targets.push_back({cell->CardId, cell->CellIndex});
            auto next = reached;
            if (!isFixed) {
                daubs.push_back(CellOf(*cell));
                // Recounts all daubs so far, not just the new one, because a bingo may need cells
                // from several of them or from what they set off.
                next = Check(daubs);
            }
            if (Choose(choices, combination, wanted, next, daubs, targets)) {
                return true;
            }
            // Undoes exactly what this round of the loop added, as both lists are shared by all
            // levels. After a success they stay as they are, and `targets` is the answer.
            if (!isFixed) {
                daubs.pop_back();
            }
            targets.pop_back();
        }
        return false;
    }

    // Counts what these daubs win together, with all that they set off.
    Bingos Check(const std::vector<Ref<ICardCell>>& daubs) {
        // Each call costs one check, even without daubs, so the limit holds for the calls
        // themselves.
        _checksLeft--;
        Bingos bingos;
        if (!daubs.empty()) {
            const auto chain = _chains.CalculateDaubedCells(_cards, daubs, _experience);
            // Each entry counts as one winning card: one bingo on card 4 and two on card 9 give
            // {2, 3}.
            for (const auto& [cardId, count] : _bingos.CalculateBingosByCard(chain, _cards, _patterns)) {
                bingos.Cards++;
                bingos.Total += count;
            }
        }
        return bingos;
    }

    // The cell must belong to one of _cards, because the card found is used without a test.
    Ref<ICardCell> CellOf(const CellScoreModel& cell) const {
        auto card = std::ranges::find(_cards, cell.CardId, [](const auto& each) { return each->Id(); });
        return (*card)->CellsByIndexes().at(cell.CellIndex);
    }

    const BingoCardList& _cards;
    const PatternsByCard& _patterns;
    const ExperienceModifiers& _experience;
    const ScoredCells& _scored;
    const IDaubChainCalculator& _chains;
    const IDaubChainBingoCalculator& _bingos;
    Random& _random;
    OrderedMap<int, Cells> _opportunities;  // the cells that win something, by card id
    int _checksLeft = 0;
};

}  // namespace

CannonShotResult LastChanceCannonTargetCalculator::GetTargets(const BingoCardList& cards,
                                                              const Round::CannonShotDataModel& shot, int shotNumber,
                                                              const PatternsByCard& patterns,
                                                              const ExperienceModifiers& experience) {
    // Must be declared before the search, which keeps pointers into it and so has to be destroyed
    // first.
    const auto scored =
        _scores->GetScoredCells(cards, patterns, experience, CellScoresMap::Map(shot.Experiencies.Bingo),
                                CellScoresMap::Map(shot.Experiencies.NoBingo));
    Search search(cards, patterns, experience, scored, *_chains, *_bingos, _random);
    const int winnable = search.CardsWithOpportunity();
    const int outcomeCount = static_cast<int>(shot.Outcomes.size());
    for (int i = 0; i < outcomeCount; i++) {
        const auto& outcome = shot.Outcomes[static_cast<std::size_t>(i)];
        // The last outcome is reduced to as many cards as can win.
        if (outcome.UniqueBingoCount > winnable && i + 1 < outcomeCount) {
            continue;
        }
        const int unique = std::clamp(outcome.UniqueBingoCount, 0, winnable);
        // The extra bingos come on top of one for each card. If 3 cards and 1 extra are asked for
        // but only 2 can win, the last outcome becomes {2, 3}. Without any winning card the extra
        // ones are dropped, as they would have no card to be on.
        const Bingos wanted{unique, unique > 0 ? unique + outcome.ExtraBingoCount : 0};
        Log->Info(Text::Format("Shot {0} outcome {1} attempt: requestedUnique={2} goal=(unique={3}, total={4})",
                               shotNumber, i, outcome.UniqueBingoCount, wanted.Cards, wanted.Total));
        // The first outcome that can be met ends the search, so the order of the list is an order
        // of preference. An outcome without bingos ranks the cells by their no-bingo scores.
        if (auto targets = search.Meet(wanted, unique > 0 ? &CellScoreModel::Score : &CellScoreModel::NoBingoScore)) {
            Log->Info("Picked targets: [" + ToText(*targets) + "]");
            return {std::move(*targets), i, unique > 0};
        }
    }
    ErrorHandler::Report(
        Errors::Bingo::LastChanceCannon::NoAchievableOutcomeFallbackWarning,
        Text::Format("No achievable outcome for shot {0}; falling back to best NoBingo cell per card", shotNumber));
    // Reports the last outcome as the selected one, or 0 if the list is empty, so that the index
    // is never negative. Bingo scores count as used as soon as one card has a winning cell.
    return {search.Fallback(), std::max(0, outcomeCount - 1), winnable > 0};
}

}  // namespace Kavo::Bingo::LastChanceCannon
