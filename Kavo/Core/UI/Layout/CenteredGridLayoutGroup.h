#pragma once

#include "Engine/Assets/Template.h"
#include "Engine/UI/Layouts.h"

namespace Kavo::Core {

// Places cells of one size. Each row is centred by itself, the last one too. It asks for exactly the size of its grid.
class CenteredGridLayoutGroup : public Layout {
public:
    Vector2 CellSize{100, 100};
    Vector2 Spacing;
    int ColumnCount = 3;
    // Reads backwards: the first cell stands at the right end of the lowest row.
    bool StartFromBottom = false;

    LayoutSize MeasureWidth() override;
    LayoutSize MeasureHeight() override;
    void PlaceHorizontally() override;
    void PlaceVertically() override;

protected:
    int UsedColumns() const { return std::min(ColumnCount, static_cast<int>(Items().size())); }

private:
    struct Cell {
        int Row;
        int Column;
        int InRow;  // how many cells the row has
    };
    int Rows() const;
    Cell CellOf(int item) const;

    BOOST_DESCRIBE_CLASS(CenteredGridLayoutGroup, (Layout), (CellSize, Spacing, ColumnCount, StartFromBottom), (), ())
};

// With a separator between each two columns of the first row, from the frame after a change on.
class CenteredGridLayoutGroupWithSeparators : public CenteredGridLayoutGroup {
public:
    bool HasSeparators = true;
    Template<> Separator;
    Vector2 SeparatorSize{4, 60};
    float SeparatorOffset = 0;  // downwards from the middle of the row

    void LateUpdate() override;
    void OnDisabled() override;

private:
    void Clear();

    std::vector<Handle<SceneObject>> _separators;

    BOOST_DESCRIBE_CLASS(CenteredGridLayoutGroupWithSeparators, (CenteredGridLayoutGroup),
                         (HasSeparators, Separator, SeparatorSize, SeparatorOffset), (), ())
};

}  // namespace Kavo::Core
