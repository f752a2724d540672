/*
 * Measures and places children in rows, columns and grids. The linear layouts share one path for
 * both axes: SizeOf asks a single child, Sum combines the children, and PlaceAll turns the result
 * into places, treating the axis along the children differently from the one across. The grid
 * computes places from indices and the cell size alone. Its row count depends on its inner width,
 * so widths must be settled before heights.
 */
#include "Engine/UI/Layouts.h"

#include "Engine/UI/Running.h"

namespace Engine {

COMPONENT(HorizontalLayout);
COMPONENT(VerticalLayout);
COMPONENT(GridLayout);
COMPONENT(LayoutElement);
COMPONENT(FitToContent);

LayoutSize LinearLayout::SizeOf(std::size_t item, Axis axis) const {
    auto& rect = *Items()[item];
    bool isControlled = axis == X ? ControlWidth : ControlHeight;
    LayoutSize size;
    if (isControlled) {
        size = Measure(rect, axis);
    } else {
        // With equal minimum and preferred sizes there is nothing to shrink, so a child that the
        // layout doesn't control keeps its size in the sums too.
        size.Minimum = size.Preferred = axis == X ? rect.Size().X : rect.Size().Y;
    }
    if (axis == X ? ExpandWidth : ExpandHeight) {
        size.Flexible = std::max(size.Flexible, 1.0f);
    }
    return size;
}

LayoutSize LinearLayout::Sum(Axis axis) const {
    LayoutSize sum;
    for (std::size_t i = 0; i < Items().size(); ++i) {
        auto size = SizeOf(i, axis);
        if (axis == _along) {
            // Gaps count in both sums and cancel out in their difference, so only the children
            // shrink, not the gaps.
            float gap = i > 0 ? Spacing : 0;
            sum.Minimum += size.Minimum + gap;
            sum.Preferred += size.Preferred + gap;
            sum.Flexible += size.Flexible;
        } else {
            sum.Minimum = std::max(sum.Minimum, size.Minimum);
            sum.Preferred = std::max(sum.Preferred, size.Preferred);
            sum.Flexible = std::max(sum.Flexible, size.Flexible);
        }
    }
    float padding = axis == X ? Padding.Left + Padding.Right : Padding.Top + Padding.Bottom;
    sum.Minimum += padding;
    sum.Preferred += padding;
    return sum;
}

void LinearLayout::PlaceAll(Axis axis) {
    bool isControlled = axis == X ? ControlWidth : ControlHeight;
    float inner = Inner(axis);
    if (axis != _along) {
        for (std::size_t i = 0; i < Items().size(); ++i) {
            auto size = SizeOf(i, axis);
            // A flexible child fills the inner size; another takes no more than it prefers. The
            // inner std::max is needed because std::clamp is undefined when its upper bound lies
            // below the lower one.
            float length = !isControlled ? size.Preferred
                           : size.Flexible > 0
                               ? std::max(inner, size.Minimum)
                               : std::clamp(inner, size.Minimum, std::max(size.Minimum, size.Preferred));
            Place(i, axis, StartOf(axis, length), isControlled ? std::optional(length) : std::nullopt);
        }
        return;
    }

    auto total = Sum(axis);
    float padding = axis == X ? Padding.Left + Padding.Right : Padding.Top + Padding.Bottom;
    // Sum includes the padding and Inner doesn't, so it is added back before comparing.
    float left = inner + padding - total.Preferred;
    // If there is too little room, all sizes shrink from the preferred ones towards the minimum.
    float shrink =
        left < 0 && total.Preferred > total.Minimum ? std::min(-left / (total.Preferred - total.Minimum), 1.0f) : 0;
    float share = left > 0 && total.Flexible > 0 ? left / total.Flexible : 0;
    // Once room is shared out, the children fill the inner size. If 500 is preferred, 50 is the
    // minimum and 400 is there, shrink is 100 / 450 and the length comes to 400.
    float position = StartOf(axis, share > 0 ? inner : Lerp(total.Preferred, total.Minimum, shrink) - padding);
    for (std::size_t i = 0; i < Items().size(); ++i) {
        std::size_t item = Reversed ? Items().size() - 1 - i : i;
        auto size = SizeOf(item, axis);
        float slot = Lerp(size.Preferred, size.Minimum, shrink) + size.Flexible * share;
        if (isControlled) {
            Place(item, axis, position, slot);
        } else {
            // The child keeps its size and is aligned within its slot: 100 in a slot of 166.67,
            // centred, moves by 33.33.
            Place(item, axis, position + (slot - size.Preferred) * Alignment(axis), std::nullopt);
        }
        position += slot + Spacing;
    }
}

int GridLayout::ColumnCount() const {
    if (Columns > 0) {
        return Columns;
    }
    // The last column has no gap after it, so one gap is added to the room: cells of 150 with gaps
    // of 20 in 400 give 420 / 170, hence 2 columns.
    float room = Inner(X) + Spacing.X;
    // A rounding error must not cost a column.
    return std::max(1, static_cast<int>(room / std::max(CellSize.X + Spacing.X, 1.0f) + 0.001f));
}

LayoutSize GridLayout::MeasureWidth() {
    auto count = static_cast<int>(Items().size());
    int columns = Columns > 0 ? std::min(Columns, count) : count;
    auto length = [&](int cells) {
        return static_cast<float>(cells) * (CellSize.X + Spacing.X) - (cells > 0 ? Spacing.X : 0) + Padding.Left +
               Padding.Right;
    };
    // Without a fixed number of columns the grid can narrow to a single cell, but prefers all
    // cells in one row.
    return {length(Columns > 0 ? columns : std::min(count, 1)), length(columns), 0};
}

LayoutSize GridLayout::MeasureHeight() {
    // Rounds up: 3 cells in 2 columns take (3 + 2 - 1) / 2 = 2 rows. ColumnCount is at least 1, so
    // the division holds.
    int rows = (static_cast<int>(Items().size()) + ColumnCount() - 1) / ColumnCount();
    float height =
        static_cast<float>(rows) * (CellSize.Y + Spacing.Y) - (rows > 0 ? Spacing.Y : 0) + Padding.Top + Padding.Bottom;
    return {height, height, 0};
}

void GridLayout::PlaceAll(Axis axis) {
    auto count = static_cast<int>(Items().size());
    int columns = ColumnCount();
    int cells = axis == X ? std::min(columns, count) : (count + columns - 1) / columns;
    float cell = axis == X ? CellSize.X : CellSize.Y;
    float step = cell + (axis == X ? Spacing.X : Spacing.Y);
    // step - cell is the gap after the last cell, which doesn't count. A single row that isn't
    // full is aligned by the cells it has.
    float start = StartOf(axis, static_cast<float>(cells) * step - (step - cell));
    for (int i = 0; i < count; ++i) {
        int index = axis == X ? i % columns : i / columns;
        Place(static_cast<std::size_t>(i), axis, start + static_cast<float>(index) * step, cell);
    }
}

void FitToContent::OnEnabled() {
    Component::OnEnabled();
    // Added after the base call and removed before it, so it is listed only between the two.
    Running<FitToContent>::Add(this);
}

void FitToContent::OnDisabled() {
    Running<FitToContent>::Remove(this);
    Component::OnDisabled();
}

}  // namespace Engine
