/*
 * Joins the scene to the screen's pixels: it runs input, layout and clean-up in their frame
 * stages, paints, and finds what lies under a point. Paint and FindHits go through the same
 * arranged list, one forwards and the other backwards, so what is drawn last is hit first. Both
 * also use the same views and mask chains, so a change to how one reads them has to be made in the
 * other.
 */
#include "Engine/UI/Screen.h"

#include "Engine/Drawing/Painter.h"
#include "Engine/Frames/FrameLoop.h"
#include "Engine/Scene/Scene.h"
#include "Engine/UI/Button.h"

namespace Engine {

Screen& Screen::Current() {
    return Scene::Current().Part<Screen>();
}

void Screen::Created() {
    Object::Created();
    auto& loop = FrameLoop::Current();
    // The callbacks point at this screen, so their subscriptions are kept in it.
    _stages.push_back(loop.Add(Stage::Input, this, &Screen::OnInput));
    _stages.push_back(loop.Add(Stage::Layout, this, &Screen::OnLayout));
    _stages.push_back(loop.Add(Stage::EndOfFrame, this, &Screen::OnEndOfFrame));
}

void Screen::SetSize(Vector2 size) {
    // An empty size, as of a minimised window, is ignored and the last one stays. An unchanged
    // size costs no layout.
    if (size.X > 0 && size.Y > 0 && size != _size) {
        _size = size;
        RebuildAllLayouts();
    }
}

void Screen::OnInput() {
    _pointers.Deliver();
}

void Screen::OnLayout() {
    // Goes through a copy, as an update may switch buttons on or off and so change the list.
    for (auto* button : std::vector(Running<Button>::All())) {
        RunReporting([&] { button->UpdateState(); });
    }
    // Layout follows the buttons to take in what they changed, and comes before BeforeDraw so that
    // its listeners find it done.
    RebuildAllLayouts();
    Canvas::BeforeDraw.RaiseReporting();
}

void Screen::OnEndOfFrame() {
    _pointers.EndFrame();
}

void Screen::Paint(Painter& painter) {
    // The smaller ratio counts, so the reference screen fits whole: at twice its width and the
    // same height the scale is 1, not 2.
    painter.Begin(static_cast<int>(_size.X), static_cast<int>(_size.Y),
                  std::min(_size.X / ReferenceScreen.X, _size.Y / ReferenceScreen.Y));

    std::vector<int> masks;  // that are pushed, outermost first
    std::vector<int> wanted;
    int view = -1;
    auto toScreen = [&](const Component& component, int seenBy) {
        const auto& world = component.OwnTransform().LocalToWorld();
        const auto& eye = _order.ViewAt(seenBy);
        // A view without a camera has its world in screen pixels already.
        return eye.Camera ? eye.ToScreen * world : world;
    };
    // Brings the painter's masks to the chain that ends in the innermost one, changing only what
    // differs. From 1, 2, 3 to 1, 2, 5 it pops 3 and pushes 5; with -1 it pops them all.
    auto useMasks = [&](int innermost, int seenBy) {
        wanted.clear();
        for (int mask = innermost; mask >= 0; mask = _order.MaskAt(mask).Above) {
            wanted.push_back(mask);
        }
        // The chain was walked from the inside out, but masks are pushed from the outside in.
        std::ranges::reverse(wanted);
        // A mask lies elsewhere in each view, so masks are kept only within a view.
        auto kept = seenBy == view ? std::ranges::mismatch(masks, wanted).in1 - masks.begin() : 0;
        for (auto count = static_cast<std::ptrdiff_t>(masks.size()); count > kept; --count) {
            painter.PopMask();
        }
        masks.resize(static_cast<std::size_t>(kept));
        for (auto next = wanted.begin() + kept; next != wanted.end(); ++next) {
            const auto& mask = *_order.MaskAt(*next).Source;
            painter.PushMask(toScreen(mask, seenBy), mask.OwnTransform().Rect(),
                             {.Left = mask.Left,
                              .Right = mask.Right,
                              .Top = mask.Top,
                              .Bottom = mask.Bottom,
                              .Softness = mask.Softness,
                              .Radius = mask.Radius});
            masks.push_back(*next);
        }
        view = seenBy;
    };

    for (const auto& item : _order.Arrange()) {
        auto& graphic = *item.Graphic;
        float alpha = _order.GroupOf(item).Alpha;
        if (alpha <= 0) {
            continue;
        }
        // Comparing the innermost mask is enough, as the ones above follow from it. Without any
        // masks before and now, a change of view doesn't matter.
        if (masks.empty() ? item.Mask >= 0 : item.Mask != masks.back() || item.View != view) {
            useMasks(item.Mask, item.View);
        }
        // An error in Draw costs that graphic only, and as masks are pushed outside of it, their
        // stack stays in step.
        RunReporting([&] {
            graphic.Draw(painter, {.ToScreen = toScreen(graphic, item.View),
                                   .Alpha = alpha,
                                   .Effects = graphic.Look.Empty() ? nullptr : &graphic.Look});
        });
    }
    // Leaves the painter without pushed masks.
    useMasks(-1, view);
}

bool Screen::IsHit(const DrawOrder::Item& item, Vector2 point) const {
    const auto& graphic = *item.Graphic;
    if (!graphic.RaycastTarget || !_order.GroupOf(item).TakesTaps) {
        return false;
    }
    const auto& view = _order.ViewAt(item.View);
    const auto& object = graphic.Owner();
    // An item with a raycaster of its own needs just that one to be on. Otherwise the view's
    // camera must have a WorldRaycaster whose layers include the object's.
    if (item.Raycaster) {
        if (!item.Raycaster->IsActiveAndEnabled()) {
            return false;
        }
    } else {
        auto raycaster = view.Camera ? view.Camera->Get<WorldRaycaster>() : nullptr;
        // Negative layers are sorted out before the shift, which would be undefined for them. With
        // Layers 1 and layer 3, 1 >> 3 & 1 is 0 and the object is passed over.
        if (!raycaster || !raycaster->IsActiveAndEnabled() || object.Layer() < 0 ||
            (raycaster->Layers >> object.Layer() & 1) == 0) {
            return false;
        }
    }
    Handle<Camera> camera = view.Camera;
    auto local = ScreenToLocal(graphic.OwnTransform(), point, camera);
    // There may be no local point at all, as for an object scaled to zero.
    if (!local || !graphic.Area().Contains(*local)) {
        return false;
    }
    // The point has to lie in each mask of the chain, not just the innermost.
    for (int mask = item.Mask; mask >= 0; mask = _order.MaskAt(mask).Above) {
        const auto& area = *_order.MaskAt(mask).Source;
        auto inMask = ScreenToLocal(area.OwnTransform(), point, camera);
        if (!inMask || !area.Contains(*inMask)) {
            return false;
        }
    }
    return true;
}

Vector2 Screen::PointOf(const SceneObject& object) const {
    const auto* transform = &object.OwnTransform();
    auto area = transform->Rect();
    if (area.Width <= 0 || area.Height <= 0) {
        // Stops at the first graphic with a size. If none has one, the last one looked at is used,
        // and without graphics the object's own rectangle stays.
        for (const auto& graphic : object.AllInChildren<Graphic>()) {
            area = graphic->Area();
            transform = &graphic->OwnTransform();
            if (area.Width > 0 && area.Height > 0) {
                break;
            }
        }
    }
    Handle<Camera> camera;
    if (auto canvas = CanvasOf(object)) {
        camera = canvas->ConversionCamera();
    } else {
        auto cameras = Camera::InOrder();
        // Asks for the object whose area was chosen, which may be a child. If no camera sees it,
        // the point is converted without one.
        auto seeing = std::ranges::find_if(cameras, [&](const Camera* each) { return each->Sees(transform->Owner()); });
        camera = seeing == cameras.end() ? nullptr : *seeing;
    }
    return WorldToScreen(transform->ToWorld(area.Centre()), camera);
}

Handle<SceneObject> Screen::Tap(Vector2 point) {
    constexpr int finger = 1000;  // not the id of a finger on the screen
    // Looked up before the press, as a handler may move or destroy what is there.
    auto hits = FindHits(point, 1);
    _pointers.Press(finger, point);
    _pointers.Release(finger, point);
    // This also delivers whatever was queued before the tap.
    _pointers.Deliver();
    return hits.empty() ? nullptr : hits[0].Object;
}

std::vector<Hit> Screen::FindHits(Vector2 point, std::size_t atMost) {
    std::vector<Hit> hits;
    auto items = _order.Arrange();
    // From the topmost item down, ending as soon as enough hits are found.
    for (auto at = items.rbegin(); at != items.rend() && hits.size() < atMost; ++at) {
        if (IsHit(*at, point)) {
            hits.push_back({&at->Graphic->Owner(), _order.ViewAt(at->View).Camera});
        }
    }
    return hits;
}

}  // namespace Engine
