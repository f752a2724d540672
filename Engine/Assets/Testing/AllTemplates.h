#pragma once

#include <gtest/gtest.h>

#include "Engine/Assets/Template.h"
#include "Engine/UI/Canvas.h"

namespace Engine {

// Whether a file describes an object of the scene, and not settings: it then names a component or what only templates
// have.
inline bool IsTemplate(const std::string& key) {
    if (Assets::FileOf(key).extension() != ".json") {
        return false;
    }
    auto json = Assets::Load<JsonValue>(key);
    return json->is_object() && std::ranges::any_of(json->get_object(), [](const auto& member) {
               return member.key() == "use" || member.key() == "children" || ComponentType::Find(member.key());
           });
}

// Loads every template below a prefix and makes an object of it, so that a broken file fails a test, naming its place.
inline void TryAllTemplates(std::string_view prefix) {
    auto canvas = SceneObject::Create("Canvas");
    canvas->Add<Canvas>();
    for (const auto& key : Assets::KeysWithPrefix(prefix)) {
        try {
            if (IsTemplate(key)) {
                Destroy(Instantiate(Assets::Load<Template<>>(key), canvas.Get()));
            }
        } catch (const std::exception& error) {
            ADD_FAILURE() << error.what();
        }
    }
}

}  // namespace Engine
