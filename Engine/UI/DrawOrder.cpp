/*
 * Turns the hierarchy into one flat list of graphics in drawing order. Arrange has Collect walk
 * the scene again if the structure is out of date, works out the fades, then sorts what each
 * camera sees and at last the overlay canvases. Visit passes a Place down the tree and files units
 * through AddUnit; Sort and Emit call each other to unfold sorting groups. Units, groups, masks
 * and views refer to one another by index, which stays good while the vectors grow.
 */
#include "Engine/UI/DrawOrder.h"

#include "Engine/Scene/Scene.h"

namespace Engine {

std::span<const DrawOrder::Item> DrawOrder::Arrange() {
    if (!IsCurrent()) {
        Collect();
    }
    // Outer groups stand before inner ones, so their values are ready.
    for (auto& group : _groups) {
        // The entry at 0 has no source and keeps an alpha of 1, so that every chain ends there. A
        // group of 0.5 within another of 0.5 comes to 0.25.
        if (group.Source) {
            const auto& above = _groups[static_cast<std::size_t>(group.Above)];
            group.Alpha = above.Alpha * group.Source->Alpha;
            group.TakesTaps = above.TakesTaps && group.Source->BlocksRaycasts;
        }
    }

    _items.clear();
    _views.clear();
    std::vector<int> seen;
    for (auto* camera : Camera::InOrder()) {
        seen.clear();
        for (int index : _top) {
            const auto& unit = _units[static_cast<std::size_t>(index)];
            // A canvas in Camera mode shows in its own camera alone, whatever that camera sees
            // otherwise. Overlay canvases are left out here and follow after the last camera.
            // Sprites, sorting groups and world canvases are up to Sees.
            bool isSeen =
                unit.Root && unit.Root->Mode != CanvasMode::World
                    ? unit.Root->Mode == CanvasMode::Camera && unit.Root->ConversionCamera().TryGet() == camera
                    : camera->Sees(unit.Source->Owner());
            if (isSeen) {
                seen.push_back(index);
            }
        }
        if (!seen.empty()) {
            _views.push_back({camera, camera->ToScreen()});
            Sort(seen, static_cast<int>(_views.size()) - 1);
        }
    }

    seen.clear();
    std::ranges::copy_if(_top, std::back_inserter(seen), [this](int index) {
        const auto* root = _units[static_cast<std::size_t>(index)].Root;
        return root && root->Mode == CanvasMode::Overlay;
    });
    // The view without a camera is added even if no overlay canvas exists, and comes last, so
    // overlays cover everything else.
    _views.push_back({});
    Sort(seen, static_cast<int>(_views.size()) - 1);
    return _items;
}

bool DrawOrder::IsCurrent() const {
    // The version is compared first: after a change, canvases in _grounds may be gone and mustn't
    // be read.
    return _version == Scene::Current().Changes() && std::ranges::all_of(_grounds, [](const Ground& ground) {
               return ground.Source->Mode == ground.Mode && ground.Source->OverrideSorting == ground.OverrideSorting;
           });
}

void DrawOrder::Collect() {
    _version = Scene::Current().Changes();
    _grounds.clear();
    _units.clear();
    _top.clear();
    _masks.clear();
    // Index 0 is the group of everything outside a CanvasGroup; a new Place starts with it.
    _groups.assign(1, {});
    for (const auto& root : Scene::Current().Roots()) {
        Visit(*root, {});
    }
}

// The place is a copy, so what an object changes holds for itself and those below it, but not for
// its siblings.
void DrawOrder::Visit(const SceneObject& object, Place place) {
    if (!object.IsActiveInHierarchy()) {
        return;
    }
    // Components that apply to all graphics of the object come first, in whatever order they were added.
    const Mask* mask = nullptr;
    for (const auto& component : object.Components()) {
        auto kind = KindOf(*component);
        // Taken before the check below, so a disabled raycaster is recorded too.
        if (kind == ComponentKind::CanvasRaycaster) {
            place.Raycaster = static_cast<const CanvasRaycaster*>(component.get());
        }
        if (!component->IsActiveAndEnabled()) {
            continue;
        }
        switch (kind) {
            case ComponentKind::Canvas: {
                auto& canvas = static_cast<Canvas&>(*component);
                // Recorded even if it forms no unit, as switching on OverrideSorting later would
                // make it one.
                _grounds.push_back({&canvas, canvas.Mode, canvas.OverrideSorting});
                // A nested canvas that doesn't sort by itself leaves its graphics to the canvas
                // above. One that does becomes a unit at the top, even within a sorting group, and
                // escapes the masks above it, but keeps the outermost canvas as its root.
                if (!place.Root || canvas.OverrideSorting) {
                    place.Root = place.Root ? place.Root : &canvas;
                    place.Mask = -1;
                    place.Canvas = AddUnit({.Kind = kind, .Source = &canvas, .Root = place.Root}, {});
                }
                break;
            }
            case ComponentKind::CanvasGroup:
                _groups.push_back({static_cast<const CanvasGroup*>(component.get()), place.Group});
                place.Group = static_cast<int>(_groups.size()) - 1;
                break;
            case ComponentKind::SortingGroup:
                place.SortingGroup = AddUnit({.Kind = kind, .Source = component.get()}, place);
                break;
            case ComponentKind::Mask:
                mask = static_cast<const Mask*>(component.get());
                break;
            default:
                break;
        }
    }
    for (const auto& component : object.Components()) {
        auto kind = KindOf(*component);
        if ((kind != ComponentKind::Sprite && kind != ComponentKind::Graphic) || !component->IsActiveAndEnabled()) {
            continue;
        }
        Item item{static_cast<Graphic*>(component.get()), place.Raycaster, place.Group, place.Mask};
        // A graphic outside any canvas, or a sprite below an overlay canvas, is not drawn.
        if (kind == ComponentKind::Graphic && place.Canvas >= 0) {
            _units[static_cast<std::size_t>(place.Canvas)].Items.push_back(item);
        } else if (kind == ComponentKind::Sprite && (!place.Root || place.Root->Mode != CanvasMode::Overlay)) {
            item.Raycaster = nullptr;
            AddUnit({.Kind = kind, .Source = component.get(), .Items = {item}}, place);
        }
    }
    // Added only now, so a mask cuts the children but not the graphics of its own object.
    if (mask) {
        _masks.push_back({mask, place.Mask});
        place.Mask = static_cast<int>(_masks.size()) - 1;
    }
    for (const auto& child : object.Children()) {
        Visit(*child, place);
    }
}

int DrawOrder::AddUnit(Unit unit, const Place& place) {
    int index = static_cast<int>(_units.size());
    _units.push_back(std::move(unit));
    // Looked up after the push_back, which may move the units and would leave an earlier reference
    // dangling.
    auto& siblings = place.SortingGroup < 0 ? _top : _units[static_cast<std::size_t>(place.SortingGroup)].Parts;
    siblings.push_back(index);
    return index;
}

void DrawOrder::Sort(const std::vector<int>& units, int view) {
    std::vector<Ranked> ranked;
    ranked.reserve(units.size());
    const auto* camera = _views[static_cast<std::size_t>(view)].Camera;
    for (int index : units) {
        const auto& unit = _units[static_cast<std::size_t>(index)];
        int order = unit.Kind == ComponentKind::Canvas   ? static_cast<Canvas*>(unit.Source)->SortingOrder
                    : unit.Kind == ComponentKind::Sprite ? static_cast<SpriteRenderer*>(unit.Source)->SortingOrder
                                                         : static_cast<SortingGroup*>(unit.Source)->SortingOrder;
        float depth = camera ? camera->DepthOf(unit.Source->OwnTransform().Position()) : 0;
        // A perspective camera drops what lies at its near plane or before it.
        if (!camera || camera->Orthographic || depth > camera->Near) {
            // Depths of 1.9996 and 2.0004 both become 2000 and count as equal.
            ranked.push_back({order, std::llround(depth * 1000), index});
        }
    }
    // Units stand in the order of the hierarchy, which decides among equals.
    std::ranges::stable_sort(ranked, [](const Ranked& a, const Ranked& b) {
        // Lower orders are painted first, and within an order the farther ones, so nearer ones
        // cover them.
        return a.Order != b.Order ? a.Order < b.Order : a.Depth > b.Depth;
    });
    for (const auto& next : ranked) {
        Emit(next.Unit, view);
    }
}

// Items are copied for each view, so a graphic seen by two cameras is listed twice. The parts of a
// group are sorted among themselves, and their orders mean nothing outside it.
void DrawOrder::Emit(int unit, int view) {
    const auto& source = _units[static_cast<std::size_t>(unit)];
    for (auto item : source.Items) {
        item.View = view;
        _items.push_back(item);
    }
    if (!source.Parts.empty()) {
        Sort(source.Parts, view);
    }
}

}  // namespace Engine
