/*
 * Checks the layout components on a test canvas by the positions and sizes that come out. One test
 * goes through the centred grid, its separators and the element that takes over the grid's height;
 * one moves the safe area of the device; the last takes the supported shapes through several
 * screen sizes. Within a test the same objects are changed again and again, so each step builds on
 * the state the earlier ones left.
 */
#include <gmock/gmock.h>

#include "Engine/UI/Screen.h"
#include "Engine/UI/Testing/TestCanvas.h"

#include "Kavo/Core/UI/Layout/AspectRatioConstrain.h"
#include "Kavo/Core/UI/Layout/CenteredGridLayoutGroup.h"
#include "Kavo/Core/UI/Layout/ContentHeightLayoutElement.h"
#include "Kavo/Core/UI/Layout/SafeAreaHandler.h"

namespace Kavo::Core {
namespace {

using testing::ElementsAre;

struct LayoutComponentTest : testing::Test, TestCanvas {
    // The rectangle's top left corner, measured from that of its parent.
    static Vector2 CornerOf(const RectTransform& rect) {
        // Rect() is relative to the rectangle's own position, so the sum is the corner in the
        // parent's space. There Y grows upwards, while the result counts downwards from the
        // parent's top, as the layouts do.
        auto parent = rect.Owner().Parent()->OwnTransform().Rect();
        Vector2 corner = rect.LocalPosition().Xy() + Vector2{rect.Rect().X, rect.Rect().Top()};
        return {corner.X - parent.X, parent.Top() - corner.Y};
    }
    static std::vector<std::pair<float, float>> CellsOf(const SceneObject& grid) {
        std::vector<std::pair<float, float>> cells;
        for (const auto& child : grid.Children()) {
            Vector2 corner = CornerOf(child->OwnTransform());
            cells.emplace_back(corner.X, corner.Y);
        }
        return cells;
    }
    static void ExpectNear(const Engine::Rect& rect, const Engine::Rect& expected) {
        for (auto member : {&Rect::X, &Rect::Y, &Rect::Width, &Rect::Height}) {
            EXPECT_NEAR(rect.*member, expected.*member, 0.001f);
        }
    }
};

TEST_F(LayoutComponentTest, EveryRowStandsInTheMiddle) {
    auto grid = Put<CenteredGridLayoutGroupWithSeparators>("Grid", {0, 0, 500, 300});
    grid->Spacing = {10, 10};
    grid->HasSeparators = false;
    for (int i = 0; i < 5; ++i) {
        Put("Cell", {}, &grid->Owner());
    }
    Game.StepFrame();
    using Cell = std::pair<float, float>;
    // Three cells take 320 of the 500, which leaves 90 on the left; two take 210, which leaves
    // 145. The second row begins one cell and one gap lower, at 110.
    EXPECT_THAT(CellsOf(grid->Owner()),
                ElementsAre(Cell{90, 0}, Cell{200, 0}, Cell{310, 0}, Cell{145, 110}, Cell{255, 110}));
    EXPECT_EQ(PreferredSize(grid->OwnTransform()), Vector2(320, 210));
    grid->StartFromBottom = true;
    Game.StepFrame();
    // The places are the same as before, but the children fill them from the lower right, and the
    // short row is now the upper one.
    EXPECT_THAT(CellsOf(grid->Owner()),
                ElementsAre(Cell{310, 110}, Cell{200, 110}, Cell{90, 110}, Cell{255, 0}, Cell{145, 0}));

    auto element = Put<ContentHeightLayoutElement>("Element", {});
    element->Content = &grid->OwnTransform();
    // The element states no width of its own, hence 0. The height is the grid's: two rows of 100
    // and a gap of 10.
    EXPECT_EQ(PreferredSize(element->OwnTransform()), Vector2(0, 210));

    Assets::Add("Test/Separator", R"({ "Shape": {} })");
    grid->StartFromBottom = false;
    grid->Separator = *Assets::Load<Template<>>("Test/Separator");
    grid->SeparatorSize = {4, 40};
    grid->SeparatorOffset = 5;
    grid->HasSeparators = true;
    Game.StepFrame();
    auto cells = CellsOf(grid->Owner());
    // Five cells and the two separators between three columns, which come last among the children.
    ASSERT_EQ(cells.size(), 7u);
    // The gap's middle is at 250 - 55 = 195, less half the separator's width of 4. Downwards it is
    // 50 for half a cell, plus the offset of 5, less half the height of 40.
    EXPECT_EQ(cells[5], Cell(193, 35)) << "In the middle of the gap, and lower than the row's by the offset.";
    EXPECT_EQ(cells[6], Cell(303, 35));
    EXPECT_EQ(cells[0], Cell(90, 0)) << "Separators take no cell.";
    grid->HasSeparators = false;
    Game.StepFrame();
    EXPECT_EQ(grid->Owner().Children().size(), 5u);
}

TEST_F(LayoutComponentTest, StaysClearOfNotches) {
    const auto& device = Game.Data.Device;
    device->Safe = Rect{40, 100, 1000, 1700};
    auto panel = SceneObject::Create("Panel", Root.Get())->Add<SafeAreaHandler>();
    auto shown = [&] {
        Game.StepFrame();
        auto corners = panel->OwnTransform().WorldCorners();
        return Rect{corners[0].X, corners[0].Y, corners[2].X - corners[0].X, corners[2].Y - corners[0].Y};
    };
    ExpectNear(shown(), {40, 100, 1000, 1700});
    panel->SafeTop = false;
    // This change of the safe area is what brings about the update, as SafeTop is a plain field.
    // The upper edge no longer counts, so the height runs from 100 to the screen's 1920.
    device->Safe->Height = 1600;
    ExpectNear(shown(), {40, 100, 1000, 1820});
    // All four insets are 0.4 pixels, below the threshold of 0.5, so the panel fills the screen.
    device->Safe = Rect{0.4f, 0.4f, 1079.2f, 1919.2f};
    ExpectNear(shown(), {0, 0, 1080, 1920});
}

TEST_F(LayoutComponentTest, HoldsTheInterfaceWithinTheSupportedShapes) {
    // Stays inactive until its fields are set, so that OnEnabled() already finds them.
    auto object = SceneObject::Create("Constrain", Root.Get(), false);
    auto constrain = object->Add<AspectRatioConstrain>();
    constrain->Constrained = &SceneObject::Create("Constrained", object.Get())->OwnTransform();
    constrain->Overlay = SceneObject::Create("Overlay", object.Get());
    auto container = SceneObject::Create("Container");
    container->OwnTransform().SetLocalScale(2);
    constrain->SetScaleTargets({&container->OwnTransform()});
    int changes = 0;
    auto changed = constrain->ConstraintChanged().Subscribe([&] { ++changes; });
    object->SetActive(true);

    const struct {
        Vector2 Screen;
        Vector2 Reference;
        Engine::Rect Viewport;
        float Scale;
    } cases[] = {
        {{1080, 1920}, {1080, 1920}, {0, 0, 1, 1}, 2},
        {{1000, 1000}, {1440, 1920}, {0.125f, 0, 0.75f, 1}, 2},
        {{400, 1000}, {1080, 2340}, {0, 0.0667f, 1, 0.8667f}, 2 * 0.8667f},
        {{900, 1800}, {1080, 2160}, {0, 0, 1, 1}, 2},
    };
    // The shapes are a supported one, one too wide, one too narrow and one between the limits. The
    // last, 1 to 2, gets no bars, but its canvas still grows to 1080 / 0.5 = 2160 units in height.
    for (const auto& one : cases) {
        SCOPED_TRACE(testing::Message() << one.Screen.X << " x " << one.Screen.Y);
        Screen::Current().SetSize(one.Screen);
        ExpectNear(constrain->Viewport(), one.Viewport);
        EXPECT_NEAR(constrain->ReferenceResolution().X, one.Reference.X, 0.1f);
        EXPECT_NEAR(constrain->ReferenceResolution().Y, one.Reference.Y, 0.1f);
        EXPECT_NEAR(container->OwnTransform().LocalScale().X, one.Scale, 0.001f);
        // The interface really covers the viewport, and the bars all else.
        auto corners = constrain->Constrained->WorldCorners();
        EXPECT_NEAR(corners[0].X, one.Viewport.X * one.Screen.X, 0.1f);
        EXPECT_NEAR(corners[2].Y, one.Viewport.Top() * one.Screen.Y, 0.1f);
        // The pixel near the lower left corner lies under a bar whenever there is one, as they are
        // 125 pixels wide or about 67 high here. Without a cut nothing may catch the tap.
        EXPECT_EQ(RaycastAll({1, 1}).size(), one.Viewport.Width < 1 || one.Viewport.Height < 1 ? 1u : 0u);
    }
    // Enabling raises the event once. The first case keeps that shape and adds nothing; the other
    // three add one each.
    EXPECT_EQ(changes, 4);
    // Disabling must give back both the canvas size and the target's own scale, which the last
    // case alone wouldn't show for the canvas.
    constrain->SetEnabled(false);
    EXPECT_EQ(Root->Get<Canvas>()->ReferenceSize, ReferenceScreen);
    EXPECT_EQ(container->OwnTransform().LocalScale().X, 2);
}

}  // namespace
}  // namespace Kavo::Core
