#pragma once

// Where the chest of each round mode lies. The server may bring modes that have none: they take the last one, as
// they do in the popup before the round.
namespace Kavo::Features::Chest::Chest3DAssetPathProvider {

std::string GetInRoundChest3DModelPath(int modeId);
std::string GetSummaryChest3DModelPath(int modeId);

}  // namespace Kavo::Features::Chest::Chest3DAssetPathProvider
