#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuCollectionDto.h"
#include "Kavo/Features/Puzzles/PuzzlesFeature.h"

namespace Kavo::Features::Puzzles {

// A tier of the server's configuration, as the game uses it: each of its milestones is a piece.
struct PuzzleConfig {
    std::string TierId;
    std::string AssetId;
    int Size = 0;
    SkuCollectionDto Reward;
    // The price of each piece. A piece that costs less than 1 can't be bought.
    std::vector<int> Prices;
    std::vector<std::string> MilestoneIds;
};

namespace PuzzleConverter {

// The puzzles of the active event; empty without one.
std::vector<PuzzleConfig> GetPuzzles(const PuzzlesFeatureConfiguration& configuration);
std::vector<PuzzleConfig> ToPuzzles(const OvraClientConfigurationDataModel& data);
PuzzleConfig ToPuzzle(const OvraTierDataModel& tier, int index);
int GetPiecePrice(const OvraMilestoneDataModel& milestone);

}  // namespace PuzzleConverter

namespace PuzzleRewardIds {

// "Puzzle0Reward" for the first puzzle. The rewards registry, the pending balances and the popup that hands the reward
// over know it by this id.
std::string GetPuzzleRewardId(int index);

}  // namespace PuzzleRewardIds

}  // namespace Kavo::Features::Puzzles
