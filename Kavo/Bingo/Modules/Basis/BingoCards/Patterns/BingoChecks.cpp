/*
 * Compares a card's daubed cells with lists of patterns, once to find the patterns that are now
 * complete and once to find the undaubed cells that would soon complete one. Both checks skip the
 * patterns that the card already records as completed. The second check also asks the contribution
 * providers about single daubs that win without filling a pattern.
 */
#include "Kavo/Bingo/Modules/Basis/BingoCards/Patterns/BingoChecks.h"

namespace Kavo::Bingo::BingoCards {

BingoPatternList BingoChecker::CheckBingo(const IBingoCard& card, const BingoPatternList& patterns) const {
    auto daubed = GetDaubedCellIndexes(card);
    BingoPatternList bingos;
    for (const auto& pattern : patterns) {
        if (!card.CompletedBingoPatterns().contains(pattern) &&
            std::ranges::all_of(pattern.Indexes(), [&](int index) { return daubed.contains(index); })) {
            bingos.push_back(pattern);
        }
    }
    // Lower priority values come first. The sort is stable, so patterns of equal priority keep the
    // order in which they were given.
    std::ranges::stable_sort(bingos, {}, &BingoPattern::Priority);
    return bingos;
}

std::map<int, int> XToGoChecker::Check(const Ref<IBingoCard>& card, const BingoPatternList& patterns,
                                       int toGoCountForCheck) const {
    auto daubed = GetDaubedCellIndexes(*card);
    std::map<int, int> toGo;
    for (const auto& pattern : patterns) {
        if (card->CompletedBingoPatterns().contains(pattern)) {
            continue;
        }
        std::vector<int> missing;
        std::ranges::copy_if(pattern.Indexes(), std::back_inserter(missing),
                             [&](int index) { return !daubed.contains(index); });
        auto count = static_cast<int>(missing.size());
        // A pattern that misses nothing is complete but not yet recorded on the card, and has no
        // cell to report.
        if (count < 1 || count > toGoCountForCheck) {
            continue;
        }
        for (int index : missing) {
            // A cell shared by patterns that miss 3 and 2 daubs ends with 2, whichever comes
            // first.
            auto& fewest = toGo.try_emplace(index, count).first->second;
            fewest = std::min(fewest, count);
        }
    }
    for (int index : GetUndaubedCellIndexes(*card)) {
        if (IsOneDaubBingo(card, index)) {
            // Replaces a count from the patterns, and adds the cell even if no pattern within the
            // limit needs it.
            toGo[index] = 1;
        }
    }
    return toGo;
}

bool XToGoChecker::IsOneDaubBingo(const Ref<IBingoCard>& card, int cellIndex) const {
    return std::ranges::any_of(_contributionProviders, [&](const auto& provider) {
        return provider->GetBingoCount(card->Id(), {{card->Id(), cellIndex}}, {card}) > 0;
    });
}

}  // namespace Kavo::Bingo::BingoCards
