#pragma once

#include "Kavo/Core/FeatureManager/Api/SagaDataModels.h"
#include "Kavo/Features/Saga/Models/ISagaModel.h"

// Turns the server's configuration into the game's own data.
namespace Kavo::Features::Saga::SagaDataConverter {

// Sorts by index. Entries with the same index keep their order.
std::vector<SagaMapEntryDataModel> InMapOrder(std::vector<SagaMapEntryDataModel> map);
SagaScenes ToModel(const SagaConfigurationResponse& configuration);

}  // namespace Kavo::Features::Saga::SagaDataConverter
