#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuCollectionDto.h"
#include "Kavo/Features/Puzzles/PuzzlesFeature.h"

namespace Kavo::Features::Puzzles {

// As the game sees a tier of the configuration: each of its milestones is a piece.
struct PuzzleConfig {
    std::string TierId;
    std::string AssetId;
    int Size = 0;
    SkuCollectionDto Reward;
    // For each piece. One without a price can't be bought.
    std::vector<int> Prices;
    std::vector<std::string> MilestoneIds;
};

namespace PuzzleConverter {

// Of the active event; empty without one.
std::vector<PuzzleConfig> GetPuzzles(const PuzzlesFeatureConfiguration& configuration);
std::vector<PuzzleConfig> ToPuzzles(const OvraClientConfigurationDataModel& data);
PuzzleConfig ToPuzzle(const OvraTierDataModel& tier, int index);
int GetPiecePrice(const OvraMilestoneDataModel& milestone);

}  // namespace PuzzleConverter

namespace PuzzleRewardIds {

// "Puzzle0Reward": of the rewards registry, of what is pending, and of the popup that hands it over.
std::string GetPuzzleRewardId(int index);

}  // namespace PuzzleRewardIds

}  // namespace Kavo::Features::Puzzles
