/*
 * Declares the map model; its list changes only as a whole, through Init() and Update().
 */
#pragma once

#include "Kavo/Features/Saga/Models/ISagaModel.h"

namespace Kavo::Features::Saga {

class SagaModel final : public ReactiveModel, public ISagaModel {
public:
    void Init(SagaScenes scenes) override;
    void Update(SagaScenes scenes) override;
    const SagaScenes& Scenes() const override { return _scenes; }
    Ref<const SagaSceneData> GetSagaSceneData(std::string_view id) const override;

private:
    // Null for an unknown id. Unlike GetSagaSceneData() it does not check for Init(), so before
    // that it finds nothing.
    Ref<const SagaSceneData> Find(std::string_view id) const;

    SagaScenes _scenes;
};

}  // namespace Kavo::Features::Saga
