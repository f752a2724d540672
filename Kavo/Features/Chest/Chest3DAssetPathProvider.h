#pragma once

// The paths of each round mode's chests. The server may bring modes that have no chest: they take that of the last
// mode, as they do in the popup before the round.
namespace Kavo::Features::Chest::Chest3DAssetPathProvider {

std::string GetInRoundChest3DModelPath(int modeId);
std::string GetSummaryChest3DModelPath(int modeId);

}  // namespace Kavo::Features::Chest::Chest3DAssetPathProvider
