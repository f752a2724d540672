#pragma once

#include "Kavo/Core/FeatureManager/Api/SagaDataModels.h"
#include "Kavo/Features/Saga/Models/ISagaModel.h"

// From what the server says to what the game goes by.
namespace Kavo::Features::Saga::SagaDataConverter {

// Those with one index stay as they are.
std::vector<SagaMapEntryDataModel> InMapOrder(std::vector<SagaMapEntryDataModel> map);
SagaScenes ToModel(const SagaConfigurationResponse& configuration);

}  // namespace Kavo::Features::Saga::SagaDataConverter
