#pragma once

#include "Kavo/Core/FeatureManager/FeatureState.h"
#include "Kavo/Features/Saga/Dto/SagaProgressionDto.h"

namespace Kavo::Features::Saga {

// The player's progress, as it is stored. The game reads and changes it through ISagaProgressionModel.
class SagaFeatureState final : public FeatureState<SagaProgressionDto> {
public:
    static constexpr auto Id = "saga";
    std::string Key() const override { return Id; }
};

}  // namespace Kavo::Features::Saga
