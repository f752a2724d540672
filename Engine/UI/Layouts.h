#pragma once

#include "Engine/UI/Layout.h"

namespace Engine {

// Children in a row or a column.
class LinearLayout : public Layout {
public:
    float Spacing = 0;
    // The layout sets the children's sizes to what they prefer; otherwise they keep their own.
    bool ControlWidth = false;
    bool ControlHeight = false;
    // Shares what is left over among all children.
    bool ExpandWidth = false;
    bool ExpandHeight = false;
    bool Reversed = false;

    LayoutSize MeasureWidth() override { return Sum(X); }
    LayoutSize MeasureHeight() override { return Sum(Y); }
    void PlaceHorizontally() override { PlaceAll(X); }
    void PlaceVertically() override { PlaceAll(Y); }

protected:
    explicit LinearLayout(Axis along) : _along(along) {}

private:
    LayoutSize SizeOf(std::size_t item, Axis axis) const;
    LayoutSize Sum(Axis axis) const;
    void PlaceAll(Axis axis);

    Axis _along;

    BOOST_DESCRIBE_CLASS(LinearLayout, (Layout),
                         (Spacing, ControlWidth, ControlHeight, ExpandWidth, ExpandHeight, Reversed), (), ())
};

class HorizontalLayout : public LinearLayout {
public:
    HorizontalLayout() : LinearLayout(X) {}

private:
    BOOST_DESCRIBE_CLASS(HorizontalLayout, (LinearLayout), (), (), ())
};

class VerticalLayout : public LinearLayout {
public:
    VerticalLayout() : LinearLayout(Y) {}

private:
    BOOST_DESCRIBE_CLASS(VerticalLayout, (LinearLayout), (), (), ())
};

// Cells of one size, in rows from the top left.
class GridLayout : public Layout {
public:
    Vector2 CellSize{100, 100};
    Vector2 Spacing;
    int Columns = 0;  // 0: as many as fit

    LayoutSize MeasureWidth() override;
    LayoutSize MeasureHeight() override;
    void PlaceHorizontally() override { PlaceAll(X); }
    void PlaceVertically() override { PlaceAll(Y); }

private:
    int ColumnCount() const;
    void PlaceAll(Axis axis);

    BOOST_DESCRIBE_CLASS(GridLayout, (Layout), (CellSize, Spacing, Columns), (), ())
};

// What an object tells the layout above it. -1 is not set: then its other components are asked.
class LayoutElement : public Component, public IMeasured {
public:
    bool Ignore = false;
    float MinimumWidth = -1;
    float MinimumHeight = -1;
    float PreferredWidth = -1;
    float PreferredHeight = -1;
    float FlexibleWidth = -1;
    float FlexibleHeight = -1;
    int Priority = 1;

    LayoutSize MeasureWidth() override { return {MinimumWidth, PreferredWidth, FlexibleWidth}; }
    LayoutSize MeasureHeight() override { return {MinimumHeight, PreferredHeight, FlexibleHeight}; }
    int MeasurePriority() const override { return Priority; }

private:
    BOOST_DESCRIBE_CLASS(LayoutElement, (Component),
                         (Ignore, MinimumWidth, MinimumHeight, PreferredWidth, PreferredHeight, FlexibleWidth,
                          FlexibleHeight, Priority),
                         (), ())
};

// Makes its rectangle as large as its content prefers.
class FitToContent : public Component {
public:
    bool Width = true;
    bool Height = true;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    BOOST_DESCRIBE_CLASS(FitToContent, (Component), (Width, Height), (), ())
};

}  // namespace Engine
