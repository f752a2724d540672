#pragma once

// Where the chest of each round mode lies. Both throw an ArgumentError for a mode that has none.
namespace Kavo::Features::Chest::Chest3DAssetPathProvider {

std::string GetInRoundChest3DModelPath(int modeId);
std::string GetSummaryChest3DModelPath(int modeId);

}  // namespace Kavo::Features::Chest::Chest3DAssetPathProvider
