/*
 * Turns the tiers of the server's configuration into puzzles. GetPuzzles takes the active entry,
 * ToPuzzles keeps the order of its tiers, and ToPuzzle derives names from a tier's position.
 * Nothing is kept between calls: each one builds a new list.
 */
#include "Kavo/Features/Puzzles/PuzzleConverter.h"

namespace Kavo::Features::Puzzles {

namespace PuzzleConverter {

std::vector<PuzzleConfig> GetPuzzles(const PuzzlesFeatureConfiguration& configuration) {
    const auto entry = configuration.GetActiveEntry();
    return entry && entry->Data ? ToPuzzles(*entry->Data) : std::vector<PuzzleConfig>();
}

std::vector<PuzzleConfig> ToPuzzles(const OvraClientConfigurationDataModel& data) {
    std::vector<PuzzleConfig> puzzles;
    for (const auto& tier : data.Tiers) {
        // The size before the insertion is the index of the new puzzle, 0 for the first.
        puzzles.push_back(ToPuzzle(tier, static_cast<int>(puzzles.size())));
    }
    return puzzles;
}

PuzzleConfig ToPuzzle(const OvraTierDataModel& tier, int index) {
    // A tier without an id gets an asset name that counts from 1, while reward ids count from 0:
    // index 0 gives "puzzle_1" and "Puzzle0Reward".
    PuzzleConfig puzzle{.TierId = tier.TierId,
                        .AssetId = tier.TierId.empty() ? Text::Format("puzzle_{0}", index + 1) : tier.TierId,
                        .Size = static_cast<int>(tier.Milestones.size()),
                        .Reward = {tier.Rewards ? tier.Rewards->Skus : std::vector<SkuItemDataModel>(),
                                   PuzzleRewardIds::GetPuzzleRewardId(index)}};
    // Both lists grow together, so entry i of each belongs to piece i.
    for (const auto& milestone : tier.Milestones) {
        puzzle.Prices.push_back(GetPiecePrice(milestone));
        puzzle.MilestoneIds.push_back(milestone.Id);
    }
    return puzzle;
}

int GetPiecePrice(const OvraMilestoneDataModel& milestone) {
    return OvraMilestones::SkuCost(milestone, SkuId::PuzzlesToken);
}

}  // namespace PuzzleConverter

std::string PuzzleRewardIds::GetPuzzleRewardId(int index) {
    return Text::Format("Puzzle{0}Reward", index);
}

}  // namespace Kavo::Features::Puzzles
