#pragma once

// Where the chest of each round mode lies. The server may bring modes that have none: they take the regular one.
namespace Kavo::Features::Chest::Chest3DAssetPathProvider {

std::string GetInRoundChest3DModelPath(int modeId);
std::string GetSummaryChest3DModelPath(int modeId);

}  // namespace Kavo::Features::Chest::Chest3DAssetPathProvider
