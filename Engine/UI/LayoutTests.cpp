/*
 * Builds small layouts on a test canvas, steps a frame and compares where the children ended up
 * with places worked out by hand. PlaceOf gives each place as left, top, width and height, so that
 * the numbers read like a drawing. PutLayout keeps the children in Items in the order they were
 * added, which is the order the layouts take them in. The layouts do their work within StepFrame,
 * unless a test calls RebuildLayout or PreferredSize for an answer at once.
 */
#include <gmock/gmock.h>

#include "Engine/UI/Label.h"
#include "Engine/UI/Layouts.h"
#include "Engine/UI/Testing/TestCanvas.h"

namespace Engine {
namespace {

// From the parent's top left corner: left, top, width, height.
std::array<float, 4> PlaceOf(const Handle<SceneObject>& object) {
    auto& rect = object->OwnTransform();
    auto parent = object->Parent()->OwnTransform().Rect();
    auto own = rect.Rect();
    // A rectangle is relative to its object's own position, so adding that position gives the
    // corner in the parent's space. Y grows upwards there, hence the subtraction from the parent's
    // top below. Scale and rotation don't enter.
    Vector2 corner = rect.LocalPosition().Xy() + Vector2(own.X, own.Top());
    return {corner.X - parent.X, parent.Top() - corner.Y, own.Width, own.Height};
}

using Place = std::array<float, 4>;

struct LayoutTest : testing::Test, TestCanvas {
    // Three children of 100 x 50, 60 x 80 and 40 x 40 in a parent of 400 x 300.
    template <class T>
    Handle<T> PutLayout() {
        auto layout = Put<T>("Layout", {0, 0, 400, 300});
        for (auto [name, width, height] : {std::tuple("A", 100.0f, 50.0f), {"B", 60.0f, 80.0f}, {"C", 40.0f, 40.0f}}) {
            Items.push_back(Put(name, {0, 0, width, height}, &layout->Owner()));
        }
        return layout;
    }
    std::vector<Handle<SceneObject>> Items;
};

TEST_F(LayoutTest, RowsPlaceTheirChildren) {
    struct Case {
        const char* Name;
        void (*Set)(HorizontalLayout& row);
        Place A, B, C;
    };
    // In the first case the row is 100 + 60 + 40 and two gaps of 20 long, together 240. Half of
    // the 160 left over puts A at 80, and half of 300 - 50 puts it 125 from the top.
    const Case cases[] = {
        {"centred", [](auto& row) { row.Spacing = 20; }, {80, 125, 100, 50}, {200, 110, 60, 80}, {280, 130, 40, 40}},
        {"in the corner, with padding",
         [](auto& row) {
             row.Padding = {10, 0, 5, 0};
             row.Horizontal = HorizontalAlignment::Left;
             row.Vertical = VerticalAlignment::Top;
         },
         {10, 5, 100, 50},
         {110, 5, 60, 80},
         {170, 5, 40, 40}},
        {"sharing the width",
         [](auto& row) {
             // Nothing on the children measures them, so they prefer 0 and split 400 less two gaps
             // evenly: 120 each.
             row.ControlWidth = row.ControlHeight = row.ExpandWidth = row.ExpandHeight = true;
             row.Spacing = 20;
         },
         {0, 0, 120, 300},
         {140, 0, 120, 300},
         {280, 0, 120, 300}},
        {"in slots, from the right",
         [](auto& row) {
             // Each slot gets a third of the 200 left over, and each child stands in the middle of
             // its slot. C now comes first: its slot is 40 + 66.67 wide, so it begins at 33.33.
             row.ExpandWidth = true;
             row.Reversed = true;
         },
         {266.6667f, 125, 100, 50},
         {140, 110, 60, 80},
         {33.33333f, 130, 40, 40}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.Name);
        // PutLayout appends, so without this the indices below would still mean the first case's
        // children.
        Items.clear();
        auto row = PutLayout<HorizontalLayout>();
        test.Set(*row);
        Game.StepFrame();
        EXPECT_THAT(PlaceOf(Items[0]), testing::Pointwise(testing::FloatNear(0.01f), test.A));
        EXPECT_THAT(PlaceOf(Items[1]), testing::Pointwise(testing::FloatNear(0.01f), test.B));
        EXPECT_THAT(PlaceOf(Items[2]), testing::Pointwise(testing::FloatNear(0.01f), test.C));
        Destroy(&row->Owner());
    }
}

TEST_F(LayoutTest, ColumnsFollowTheirContent) {
    auto column = PutLayout<VerticalLayout>();
    column->Spacing = 10;
    column->Owner().Add<FitToContent>();
    Game.StepFrame();
    // As wide as the widest child, and 50 + 80 + 40 plus two gaps of 10 high.
    EXPECT_EQ(column->OwnTransform().Size(), Vector2(100, 190));
    EXPECT_EQ(PlaceOf(Items[2]), (Place{30, 150, 40, 40}));

    // What is off or ignored takes no place; the rest follows in the next frame.
    Items[0]->SetActive(false);
    Items[1]->Add<LayoutElement>()->Ignore = true;
    Game.StepFrame();
    EXPECT_EQ(column->OwnTransform().Size(), Vector2(40, 40));

    Items[0]->SetActive(true);
    Items[0]->OwnTransform().SetSize({100, 60});
    EXPECT_EQ(PreferredSize(column->OwnTransform()), Vector2(100, 110)) << "At once, before the next frame.";
    RebuildLayout(column->OwnTransform());
    // The left of 30 shows that the column itself was fitted to a width of 100 again before C was
    // centred in it.
    EXPECT_EQ(PlaceOf(Items[2]), (Place{30, 70, 40, 40}));
}

TEST_F(LayoutTest, TweensMayMoveWhatLiesInALayout) {
    auto row = PutLayout<HorizontalLayout>();
    Game.StepFrame();
    auto rest = Items[0]->OwnTransform().AnchoredPosition();
    // The row computes the same place as before, so the next frame leaves the child here.
    // RebuildLayout puts it back even so.
    Items[0]->OwnTransform().SetAnchoredPosition({7, 7});
    Game.StepFrame();
    EXPECT_EQ(Items[0]->OwnTransform().AnchoredPosition(), Vector2(7, 7));
    RebuildLayout(row->OwnTransform());
    EXPECT_EQ(Items[0]->OwnTransform().AnchoredPosition(), rest);
}

// Switches another layout on while it is laid out itself.
class Waker : public Component {
public:
    Handle<Layout> Sleeper;
    void OnRectChanged() override {
        if (Sleeper) {
            Sleeper->SetEnabled(true);
        }
    }
};

TEST_F(LayoutTest, OneSwitchedOnMeanwhileKnowsNoLostChildren) {
    auto column = Put<VerticalLayout>("Column", {0, 0, 400, 400});
    column->ControlWidth = column->ExpandWidth = true;
    auto waker = Put<Waker>("Waker", {0, 0, 10, 10}, &column->Owner());
    auto inner = Put<VerticalLayout>("Inner", {0, 0, 10, 10}, &column->Owner());
    auto lost = Put("Lost", {0, 0, 30, 30}, &inner->Owner());
    Game.StepFrame();
    inner->SetEnabled(false);
    // The inner layout last ran with this object among its items, and is off while it goes.
    Destroy(lost);
    Game.StepFrame();
    waker->Sleeper = inner;
    // The column now widens the waker, which switches the inner layout on in the middle of the
    // pass. The frame has to get through without touching the lost child.
    column->OwnTransform().SetSize({500, 400});
    Game.StepFrame();
    EXPECT_TRUE(inner->IsEnabled());
}

TEST_F(LayoutTest, ElementsTellWhatTheyNeed) {
    auto row = PutLayout<HorizontalLayout>();
    row->ControlWidth = true;
    auto first = Items[0]->Add<LayoutElement>();
    first->MinimumWidth = 50;
    first->PreferredWidth = 250;
    auto second = Items[1]->Add<LayoutElement>();
    second->PreferredWidth = 250;
    Game.StepFrame();
    // 100 too much: taken from what lies above the minimum sizes, 200 and 250.
    EXPECT_NEAR(PlaceOf(Items[0])[2], 250 - 100 * 200 / 450.0f, 0.01f);
    EXPECT_NEAR(PlaceOf(Items[1])[2], 250 - 100 * 250 / 450.0f, 0.01f);

    second->PreferredWidth = 0;
    second->FlexibleWidth = 1;
    // Now 150 is left over and only B is flexible, so B takes all of it while A keeps its
    // preferred 250.
    Game.StepFrame();
    EXPECT_EQ(PlaceOf(Items[0])[2], 250);
    EXPECT_EQ(PlaceOf(Items[1])[2], 150);
}

TEST_F(LayoutTest, GridsFillRows) {
    auto grid = PutLayout<GridLayout>();
    grid->CellSize = {150, 100};
    grid->Spacing = {20, 10};
    grid->Horizontal = HorizontalAlignment::Left;
    grid->Vertical = VerticalAlignment::Top;
    // Two columns fit, as (400 + 20) / (150 + 20) is 2.47. C therefore starts the second row, and
    // two rows of 100 with a gap of 10 make 210.
    Game.StepFrame();
    EXPECT_EQ(PlaceOf(Items[1]), (Place{170, 0, 150, 100}));
    EXPECT_EQ(PlaceOf(Items[2]), (Place{0, 110, 150, 100}));
    EXPECT_EQ(PreferredSize(grid->OwnTransform()).Y, 210);
}

TEST_F(LayoutTest, TextsWrapBeforeTheirHeightCounts) {
    auto column = Put<VerticalLayout>("Column", {0, 0, 300, 1000});
    column->ControlWidth = column->ControlHeight = column->ExpandWidth = true;
    // It starts without any width, so its height means something only once the column has made it
    // 300 wide.
    auto label = Put<Label>("Text", {0, 0, 0, 0}, &column->Owner());
    label->Text = "A sentence that is far too long for one line of this column";
    Game.StepFrame();
    auto place = PlaceOf(&label->Owner());
    EXPECT_EQ(place[2], 300);
    EXPECT_GT(place[3], 2 * 1.25f * label->Size);
    label->Text = "Short";
    Game.StepFrame();
    EXPECT_NEAR(PlaceOf(&label->Owner())[3], 1.25f * label->Size, 0.1f);
}

}  // namespace
}  // namespace Engine
