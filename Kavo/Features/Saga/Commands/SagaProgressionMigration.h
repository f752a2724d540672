#pragma once

#include "Kavo/Features/Saga/Dto/SagaProgressionDto.h"
#include "Kavo/Features/Saga/Models/ISagaModel.h"

// Updates progress from earlier versions of the game, which had other names for islands and their items, and islands
// that are gone now.
namespace Kavo::Features::Saga::SagaProgressionMigration {

// Returns the present id of an island; ids that aren't old stay as they are.
std::string ResolveSceneId(std::string sceneId);
// Returns true if there were old ids. Then all islands before the player's count as built and paid. In any case, items
// that an island doesn't have any more are forgotten.
bool TryApply(SagaProgressionDto& progression, const SagaScenes& scenes);
// Forgets items that the island doesn't have any more. They would count as built, and the island would be finished
// before its last item is there.
void KeepKnownItems(SagaSceneProgressionDto& progression, const SagaSceneData& scene);

}  // namespace Kavo::Features::Saga::SagaProgressionMigration
