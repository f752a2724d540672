/*
 * Holds the map as a list of constant island objects and swaps the whole list at once. Init() also
 * marks the model as initialized, which GetSagaSceneData() insists on. Both Init() and Update()
 * raise the change last, so listeners already find the new list.
 */
#include "Kavo/Features/Saga/Models/SagaModel.h"

#include "Kavo/Core/Exceptions/AppException.h"

namespace Kavo::Features::Saga {

void SagaModel::Init(SagaScenes scenes) {
    _scenes = std::move(scenes);
    SetInitialized();
    ModelChanged();
}

void SagaModel::Update(SagaScenes scenes) {
    for (auto& scene : scenes) {
        // Searches the old list, which is replaced only after the loop.
        const auto known = scene->Items.empty() ? Find(scene->Id) : nullptr;
        if (known && !known->Items.empty()) {
            // The shared islands are constant, so the known items go into a copy, which takes the
            // place of the arrived object in the new list.
            auto detailed = *scene;
            detailed.Items = known->Items;
            scene = std::make_shared<const SagaSceneData>(std::move(detailed));
        }
    }
    _scenes = std::move(scenes);
    ModelChanged();
}

Ref<const SagaSceneData> SagaModel::GetSagaSceneData(std::string_view id) const {
    if (!IsInitialized()) {
        throw NotInitializedException("SagaModel not initialized");
    }
    return Find(id);
}

Ref<const SagaSceneData> SagaModel::Find(std::string_view id) const {
    const auto scene = std::ranges::find(_scenes, id, [](const auto& each) -> std::string_view { return each->Id; });
    return scene == _scenes.end() ? nullptr : *scene;
}

}  // namespace Kavo::Features::Saga
