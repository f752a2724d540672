#pragma once

#include "Kavo/Features/Saga/Dto/SagaProgressionDto.h"
#include "Kavo/Features/Saga/Models/ISagaModel.h"

// Earlier versions of the game called islands and things otherwise, and had others between them.
namespace Kavo::Features::Saga::SagaProgressionMigration {

// What the island is called now; any other id stays.
std::string ResolveSceneId(std::string sceneId);
// True if there was anything old. Then all before the player's island counts as built and paid. In any case what an
// island doesn't have any more is forgotten.
bool TryApply(SagaProgressionDto& progression, const SagaScenes& scenes);
// Else the island would be finished before its last item is there.
void KeepKnownItems(SagaSceneProgressionDto& progression, const SagaSceneData& scene);

}  // namespace Kavo::Features::Saga::SagaProgressionMigration
