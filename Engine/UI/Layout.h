#pragma once

#include "Engine/Drawing/TextLayout.h"
#include "Engine/Scene/SceneObject.h"

namespace Engine {

// What something asks for along one axis. Room that is left over is shared out in proportion to `Flexible`.
struct LayoutSize {
    float Minimum = 0;
    float Preferred = 0;
    float Flexible = 0;
    bool operator==(const LayoutSize&) const = default;
};

// A component that says how large its object would like to be. A negative number says nothing. Of several on one object
// the highest priority wins, then the larger number.
class IMeasured {
public:
    virtual ~IMeasured() = default;
    virtual LayoutSize MeasureWidth() = 0;
    // The width is settled by now.
    virtual LayoutSize MeasureHeight() = 0;
    virtual int MeasurePriority() const { return 0; }
};

struct Insets {
    float Left = 0;
    float Right = 0;
    float Top = 0;
    float Bottom = 0;
};
BOOST_DESCRIBE_STRUCT(Insets, (), (Left, Right, Top, Bottom))

// Places the children of its object, in each frame's layout stage. A child moves only when its computed place changes,
// so tweens may move it meanwhile. Inactive children and those with LayoutElement::Ignore take no place. Layouts of
// one's own override the two Measure and the two Place functions.
class Layout : public Component, public IMeasured {
public:
    Insets Padding;
    // Where the children stand together, when there is room left.
    HorizontalAlignment Horizontal = HorizontalAlignment::Centre;
    VerticalAlignment Vertical = VerticalAlignment::Middle;

    virtual void PlaceHorizontally() = 0;
    virtual void PlaceVertically() = 0;

    void OnEnabled() override;
    void OnDisabled() override;
    void OnChildrenChanged() override;

protected:
    enum Axis { X, Y };

    // Those that take a place, in order.
    std::span<RectTransform* const> Items() const { return _items; }
    static LayoutSize Measure(RectTransform& item, Axis axis);
    float Inner(Axis axis) const;  // the own size without padding
    // 0 at the left or top, 1 at the right or bottom.
    float Alignment(Axis axis) const;
    // Where children that are this long together begin.
    float StartOf(Axis axis, float length) const;
    // `from` counts from the left or from the top. Without `size` the child keeps its own.
    void Place(std::size_t item, Axis axis, float from, std::optional<float> size);

private:
    friend class LayoutPass;
    struct Placed {
        float From = 0;
        float Size = 0;
        bool operator==(const Placed&) const = default;
    };
    void FindItems();

    std::vector<RectTransform*> _items;
    bool _hasNewItems = true;  // new items may have the addresses of old ones, so comparing can't tell
    std::vector<std::array<std::optional<Placed>, 2>> _placed;  // as last computed

    BOOST_DESCRIBE_CLASS(Layout, (Component), (Padding, Horizontal, Vertical), (), ())
};

// Lays out the rectangle and everything below it at once; otherwise layout follows once a frame.
void RebuildLayout(RectTransform& rect);
void RebuildAllLayouts();
// Returns the size that the rectangle's components would like to have now.
Vector2 PreferredSize(RectTransform& rect);

}  // namespace Engine
