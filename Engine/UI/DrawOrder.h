#pragma once

#include "Engine/UI/Camera.h"
#include "Engine/UI/Canvas.h"
#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Mask.h"
#include "Engine/UI/Running.h"
#include "Engine/UI/SpriteRenderer.h"

namespace Engine {

// Everything that is seen, in drawing order: painted forwards, hit backwards. The structure is collected anew only when
// the hierarchy has changed; sorting orders, depths and fades are read each time.
class DrawOrder {
public:
    struct Group {
        const CanvasGroup* Source = nullptr;
        int Above = -1;
        float Alpha = 1;
        bool TakesTaps = true;
    };
    struct MaskArea {
        const Mask* Source = nullptr;
        int Above = -1;
    };
    // One graphic, as one camera sees it or, without one, as it lies on the screen.
    struct Item {
        Engine::Graphic* Graphic = nullptr;
        const CanvasRaycaster* Raycaster = nullptr;  // of its canvas; sprites have none
        int Group = -1;
        int Mask = -1;
        int View = -1;
    };
    struct View {
        Engine::Camera* Camera = nullptr;
        Matrix4 ToScreen;
    };

    // Valid until the scene changes.
    std::span<const Item> Arrange();
    const Group& GroupOf(const Item& item) const { return _groups[static_cast<std::size_t>(item.Group)]; }
    const MaskArea& MaskAt(int mask) const { return _masks[static_cast<std::size_t>(mask)]; }
    const View& ViewAt(int view) const { return _views[static_cast<std::size_t>(view)]; }

private:
    // What is sorted as one: a canvas with its graphics, a sprite, or a group of sprites.
    struct Unit {
        ComponentKind Kind = ComponentKind::Other;
        Component* Source = nullptr;
        Canvas* Root = nullptr;  // of a canvas
        std::vector<Item> Items;
        std::vector<int> Parts;  // of a group
    };
    // Where the walk over the hierarchy stands.
    struct Place {
        Canvas* Root = nullptr;
        int Canvas = -1;  // as a unit
        const CanvasRaycaster* Raycaster = nullptr;
        int SortingGroup = -1;
        int Group = 0;
        int Mask = -1;
    };
    // The members of a canvas that change the structure. They are plain data, so a change is only found by comparing.
    struct Ground {
        const Canvas* Source;
        CanvasMode Mode;
        bool OverrideSorting;
    };
    struct Ranked {
        int Order;
        std::int64_t Depth;  // in thousandths of a unit, so that a rounding error doesn't separate equal depths
        int Unit;
    };

    bool IsCurrent() const;
    void Collect();
    void Visit(const SceneObject& object, Place place);
    int AddUnit(Unit unit, const Place& place);
    void Sort(const std::vector<int>& units, int view);
    void Emit(int unit, int view);

    std::uint64_t _version = 0;
    std::vector<Ground> _grounds;
    std::vector<Unit> _units;
    std::vector<int> _top;  // units outside of sorting groups
    std::vector<Group> _groups;
    std::vector<MaskArea> _masks;
    std::vector<View> _views;
    std::vector<Item> _items;
};

}  // namespace Engine
