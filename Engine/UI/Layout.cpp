/*
 * Gives children of layouts their places and fits objects to their content. A LayoutPass gathers
 * the running layouts and fits below a root, outermost first, and handles x completely before y.
 * Layout::Measure asks an object's components for their sizes, and Layout::Place writes the
 * results into the transforms, skipping what hasn't changed. The functions at the end rebuild one
 * part, rebuild everything, or only measure.
 */
#include "Engine/UI/Layout.h"

#include "Engine/UI/Canvas.h"
#include "Engine/UI/Graphic.h"
#include "Engine/UI/Layouts.h"
#include "Engine/UI/Running.h"

namespace Engine {

namespace {

// IMeasured is a second base beside Component, so the cast must go through the class that has
// both. The kind tells which one that is, and only Measured needs the slower dynamic_cast.
IMeasured* MeasuredBy(Component& component) {
    switch (KindOf(component)) {
        case ComponentKind::Graphic:
        case ComponentKind::Sprite:
            return static_cast<Graphic*>(&component);
        case ComponentKind::Layout:
            return static_cast<Layout*>(&component);
        case ComponentKind::LayoutElement:
            return static_cast<LayoutElement*>(&component);
        case ComponentKind::Measured:
            return dynamic_cast<IMeasured*>(&component);
        default:
            return nullptr;
    }
}

float& Along(Vector2& v, bool isX) {
    return isX ? v.X : v.Y;
}

int DepthOf(const Component& component) {
    int depth = 0;
    for (auto* object = component.Owner().Parent(); object; object = object->Parent()) {
        ++depth;
    }
    return depth;
}

// The root itself counts as below it, and with a null root everything does.
bool IsBelow(const Component& component, const SceneObject* root) {
    const auto* object = &component.Owner();
    while (object && object != root) {
        object = object->Parent();
    }
    return object != nullptr || root == nullptr;
}

}  // namespace

// Sizes are asked from the bottom up, then places given from the top down, first along x: a wrapped text must know its
// width before it can tell its height.
class LayoutPass {
public:
    explicit LayoutPass(const SceneObject* root) : _layouts(Collect<Layout>(root)), _fits(Collect<FitToContent>(root)) {
        // Measuring and placing rely on the item lists, so these are brought up to date before
        // anything else.
        for (auto* layout : _layouts) {
            layout->FindItems();
        }
    }

    // Makes Place write every position again, even one equal to the last, in case something else
    // has moved the children since.
    void Forget() {
        for (auto* layout : _layouts) {
            std::ranges::fill(layout->_placed, std::array<std::optional<Layout::Placed>, 2>());
        }
    }

    void Run() {
        // Fitting comes before placing, since layouts divide up the size their own object has by
        // then.
        Fit(Layout::X);
        for (auto* layout : _layouts) {
            RunReporting([layout] { layout->PlaceHorizontally(); });
        }
        Fit(Layout::Y);
        for (auto* layout : _layouts) {
            RunReporting([layout] { layout->PlaceVertically(); });
        }
    }

    static Vector2 Preferred(RectTransform& rect) {
        return {Layout::Measure(rect, Layout::X).Preferred, Layout::Measure(rect, Layout::Y).Preferred};
    }

private:
    template <class T>
    static std::vector<T*> Collect(const SceneObject* root) {
        std::vector<std::pair<int, T*>> found;
        for (auto* component : Running<T>::All()) {
            if (IsBelow(*component, root)) {
                found.emplace_back(DepthOf(*component), component);
            }
        }
        // Outermost first, so a parent has its size before its children divide theirs. Fit walks
        // the list backwards.
        std::ranges::stable_sort(found, {}, &std::pair<int, T*>::first);
        std::vector<T*> components(found.size());
        std::ranges::transform(found, components.begin(), &std::pair<int, T*>::second);
        return components;
    }

    // Makes each FitToContent as large as its content, the inner ones first, as the outer ones count their sizes.
    void Fit(Layout::Axis axis) {
        for (auto at = _fits.rbegin(); at != _fits.rend(); ++at) {
            if (axis == Layout::X ? !(*at)->Width : !(*at)->Height) {
                continue;
            }
            auto& rect = (*at)->OwnTransform();
            Vector2 size = rect.Size();
            float& length = Along(size, axis == Layout::X);
            float preferred = Layout::Measure(rect, axis).Preferred;
            // Tiny differences are ignored, so rounding errors don't change the transform on every
            // pass.
            if (!NearlyEqual(length, preferred)) {
                length = preferred;
                rect.SetSize(size);
            }
        }
    }

    std::vector<Layout*> _layouts;
    std::vector<FitToContent*> _fits;
};

// Minimum, preferred and flexible size are settled separately. A negative answer abstains, a
// higher priority wins, and equal ones yield the larger value. With 120 at priority 0 and 80 at
// priority 1 the result is 80; if the second says -1, it stays 120.
LayoutSize Layout::Measure(RectTransform& item, Axis axis) {
    LayoutSize result{-1, -1, -1};
    LayoutSize priority{-1e9f, -1e9f, -1e9f};
    for (const auto& component : item.Owner().Components()) {
        auto* measured = component->IsActiveAndEnabled() ? MeasuredBy(*component) : nullptr;
        if (!measured) {
            continue;
        }
        auto size = axis == X ? measured->MeasureWidth() : measured->MeasureHeight();
        auto rank = static_cast<float>(measured->MeasurePriority());
        for (auto member : {&LayoutSize::Minimum, &LayoutSize::Preferred, &LayoutSize::Flexible}) {
            if (size.*member < 0 || rank < priority.*member) {
                continue;
            }
            result.*member = rank > priority.*member ? size.*member : std::max(result.*member, size.*member);
            priority.*member = rank;
        }
    }
    result.Minimum = std::max(result.Minimum, 0.0f);
    // The preferred size is never below the minimum, even if nobody gave one.
    result.Preferred = std::max(result.Preferred, result.Minimum);
    result.Flexible = std::max(result.Flexible, 0.0f);
    return result;
}

float Layout::Inner(Axis axis) const {
    Vector2 size = OwnTransform().Size();
    return axis == X ? size.X - Padding.Left - Padding.Right : size.Y - Padding.Top - Padding.Bottom;
}

// Counts on the numbers behind the enums: 0, 1 and 2 become 0, 0.5 and 1, the share of free space
// that goes before the content.
float Layout::Alignment(Axis axis) const {
    return static_cast<float>(axis == X ? static_cast<int>(Horizontal) : static_cast<int>(Vertical)) / 2;
}

// In a width of 300 with 10 of padding at each side, a length of 100 at alignment 0.5 starts at 10
// + (280 - 100) * 0.5 = 100. Content that is too long makes the free space negative and sticks out
// by the same share.
float Layout::StartOf(Axis axis, float length) const {
    return (axis == X ? Padding.Left : Padding.Top) + (Inner(axis) - length) * Alignment(axis);
}

// Counts from the left edge, or from the top downwards. Without a size the child keeps its own.
void Layout::Place(std::size_t item, Axis axis, float from, std::optional<float> size) {
    if (item >= _items.size()) {
        return;  // a child's hook ended this layout, or laid it out anew
    }
    auto& rect = *_items[item];
    bool isX = axis == X;
    Vector2 full = rect.Size();
    float length = size.value_or(Along(full, isX));
    Placed place{from, length};
    // A child that something else has moved stays there until its computed place changes or is
    // forgotten.
    if (_placed[item][axis] == place) {
        return;
    }
    // Stored before the setters below, as a hook they set off may replace _placed.
    _placed[item][axis] = place;

    Vector2 min = rect.AnchorMin();
    Vector2 max = rect.AnchorMax();
    // Both anchors go to the left or top edge, which makes the size delta equal to the length. The
    // other axis stays as it is.
    Along(min, isX) = Along(max, isX) = isX ? 0.0f : 1.0f;
    if (min != rect.AnchorMin() || max != rect.AnchorMax()) {
        rect.SetAnchors(min, max);
    }
    Vector2 delta = rect.SizeDelta();
    if (!NearlyEqual(Along(delta, isX), length)) {
        Along(delta, isX) = length;
        rect.SetSizeDelta(delta);
    }
    Vector2 position = rect.AnchoredPosition();
    Vector2 pivot = rect.Pivot();
    // The position is that of the pivot, and y points up. From 10 with a length of 100 and a pivot
    // of 0.5, x becomes 60 and y becomes -60.
    Along(position, isX) = isX ? from + pivot.X * length : -from - (1 - pivot.Y) * length;
    if (position != rect.AnchoredPosition()) {
        rect.SetAnchoredPosition(position);
    }
}

void Layout::FindItems() {
    std::vector<RectTransform*> items;
    for (const auto& child : Owner().Children()) {
        if (!child->IsActiveSelf()) {
            continue;
        }
        bool isIgnored = std::ranges::any_of(child->Components(), [](const Ref<Component>& component) {
            return KindOf(*component) == ComponentKind::LayoutElement && component->IsActiveAndEnabled() &&
                   static_cast<LayoutElement&>(*component).Ignore;
        });
        if (!isIgnored) {
            items.push_back(&child->OwnTransform());
        }
    }
    // The flag stands first so that it is cleared in any case. Comparing the lists also finds
    // children that were switched off or set to be ignored without a call to OnChildrenChanged.
    if (std::exchange(_hasNewItems, false) || items != _items) {
        _items = std::move(items);
        _placed.assign(_items.size(), {});
    }
}

void Layout::OnEnabled() {
    Component::OnEnabled();
    _hasNewItems = true;
    Running<Layout>::Add(this);
}

void Layout::OnDisabled() {
    Running<Layout>::Remove(this);
    // A disabled layout doesn't hear of changed children, and may be measured again before the next pass finds them.
    _items.clear();
    Component::OnDisabled();
}

void Layout::OnChildrenChanged() {
    Component::OnChildrenChanged();
    _hasNewItems = true;
}

void RebuildLayout(RectTransform& rect) {
    LayoutPass pass(&rect.Owner());
    pass.Forget();
    pass.Run();
}

void RebuildAllLayouts() {
    // Goes over a copy, so that a canvas added or removed during Fit can't upset the loop.
    // Canvases come first, as the layouts within them depend on their size.
    for (auto* canvas : std::vector(Running<Canvas>::All())) {
        canvas->Fit();
    }
    LayoutPass(nullptr).Run();
}

// Moves nothing, so the height is the one that suits the present widths.
Vector2 PreferredSize(RectTransform& rect) {
    LayoutPass pass(&rect.Owner());  // layouts below know their children now
    return pass.Preferred(rect);
}

}  // namespace Engine
