#pragma once

#include "Engine/Testing/TestGame.h"
#include "Engine/UI/Canvas.h"
#include "Engine/UI/ScrollView.h"
#include "Engine/UI/Shape.h"

namespace Engine {

// A game with a canvas, and short ways to put things on it.
struct TestCanvas {
    TestGame Game;
    Handle<SceneObject> Root = SceneObject::Create("Canvas");

    TestCanvas() { Root->Add<Canvas>(); }

    // Its rectangle counts from the parent's centre, like that of a template.
    Handle<SceneObject> Put(const std::string& name, Engine::Rect rect, const Handle<SceneObject>& parent = nullptr) {
        auto object = SceneObject::Create(name, parent ? parent.Get() : Root.Get());
        auto& transform = object->OwnTransform();
        transform.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        transform.SetSizeDelta(rect.Size());
        transform.SetAnchoredPosition({rect.X, rect.Y});
        return object;
    }
    template <class T>
    Handle<T> Put(const std::string& name, Engine::Rect rect, const Handle<SceneObject>& parent = nullptr) {
        return Put(name, rect, parent)->Add<T>();
    }
    // "Outer", 400 units wide and high, moves up and down; "Inner" in its middle moves sideways.
    std::pair<Handle<ScrollView>, Handle<ScrollView>> PutNestedLists() {
        auto outer = Put<Shape>("Outer", {0, 0, 400, 400})->Owner().Add<ScrollView>();
        auto column = Put("Column", {0, 0, 400, 1000}, &outer->Owner());
        outer->Content = &column->OwnTransform();
        auto inner = Put<Shape>("Inner", {0, 0, 400, 200}, column)->Owner().Add<ScrollView>();
        inner->Content = &Put("Row", {0, 0, 1000, 200}, &inner->Owner())->OwnTransform();
        inner->Horizontal = true;
        inner->Vertical = false;
        return {outer, inner};
    }
};

}  // namespace Engine
