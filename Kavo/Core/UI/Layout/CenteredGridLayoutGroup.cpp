/*
 * Lays out items in rows of equal cells. CellOf() turns an item's index into its row, its column
 * and the number of cells in that row, from which the placing methods get the positions; the
 * measuring methods use the same Length() for the whole grid. The variant with separators compares
 * their number with the columns in use and, when it differs, destroys them and builds new ones.
 */
#include "Kavo/Core/UI/Layout/CenteredGridLayoutGroup.h"

namespace Kavo::Core {

COMPONENT(CenteredGridLayoutGroup);
COMPONENT(CenteredGridLayoutGroupWithSeparators);

// Spacing lies only between cells: three of 100 with 10 between them take 320.
static float Length(int cells, float size, float spacing) {
    return cells < 1 ? 0 : static_cast<float>(cells) * (size + spacing) - spacing;
}

int CenteredGridLayoutGroup::Rows() const {
    int columns = std::max(ColumnCount, 1);
    // Rounds up, so five items in three columns need (5 + 2) / 3 = 2 rows.
    return (static_cast<int>(Items().size()) + columns - 1) / columns;
}

CenteredGridLayoutGroup::Cell CenteredGridLayoutGroup::CellOf(int item) const {
    int columns = std::max(ColumnCount, 1);
    int row = item / columns;
    int column = item % columns;
    int inRow = std::min(columns, static_cast<int>(Items().size()) - row * columns);
    // Of five items in three columns, item 4 has row 1, column 1 and two cells in its row. From
    // the bottom that becomes row 0, column 0.
    return StartFromBottom ? Cell{Rows() - 1 - row, inRow - 1 - column, inRow} : Cell{row, column, inRow};
}

LayoutSize CenteredGridLayoutGroup::MeasureWidth() {
    float width = Length(UsedColumns(), CellSize.X, Spacing.X) + Padding.Left + Padding.Right;
    return {width, width, -1};
}

LayoutSize CenteredGridLayoutGroup::MeasureHeight() {
    float height = Length(Rows(), CellSize.Y, Spacing.Y) + Padding.Top + Padding.Bottom;
    return {height, height, -1};
}

void CenteredGridLayoutGroup::PlaceHorizontally() {
    for (int i = 0; i < static_cast<int>(Items().size()); ++i) {
        auto cell = CellOf(i);
        float start = Padding.Left + (Inner(X) - Length(cell.InRow, CellSize.X, Spacing.X)) / 2;
        Place(static_cast<std::size_t>(i), X, start + static_cast<float>(cell.Column) * (CellSize.X + Spacing.X),
              CellSize.X);
    }
}

void CenteredGridLayoutGroup::PlaceVertically() {
    for (int i = 0; i < static_cast<int>(Items().size()); ++i) {
        Place(static_cast<std::size_t>(i), Y,
              Padding.Top + static_cast<float>(CellOf(i).Row) * (CellSize.Y + Spacing.Y), CellSize.Y);
    }
}

void CenteredGridLayoutGroupWithSeparators::LateUpdate() {
    auto count = HasSeparators && Separator ? std::max(UsedColumns() - 1, 0) : 0;
    if (static_cast<std::size_t>(count) == _separators.size()) {
        return;
    }
    Clear();
    float step = CellSize.X + Spacing.X;
    // Measured from the middle of the grid's upper edge, where the separators are anchored. With
    // three columns and a step of 110, the two stand at -55 and 55; unequal paddings shift both by
    // half their difference.
    float first = (Padding.Left - Padding.Right) / 2 - step * static_cast<float>(count - 1) / 2;
    for (int i = 0; i < count; ++i) {
        auto separator = Instantiate(Separator, &Owner());
        _separators.push_back(separator);
        auto element = separator->Get<LayoutElement>();
        (element ? element : separator->Add<LayoutElement>())->Ignore = true;
        auto& rect = separator->OwnTransform();
        rect.SetAnchors({0.5f, 1}, {0.5f, 1});
        rect.SetPivot({0.5f, 0.5f});
        rect.SetSizeDelta(SeparatorSize);
        rect.SetAnchoredPosition(
            {first + step * static_cast<float>(i), -Padding.Top - CellSize.Y / 2 - SeparatorOffset});
    }
}

void CenteredGridLayoutGroupWithSeparators::OnDisabled() {
    Clear();
    CenteredGridLayoutGroup::OnDisabled();
}

void CenteredGridLayoutGroupWithSeparators::Clear() {
    for (const auto& separator : std::exchange(_separators, {})) {
        if (separator) {
            Destroy(separator);
        }
    }
}

}  // namespace Kavo::Core
