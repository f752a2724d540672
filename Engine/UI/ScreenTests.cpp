/*
 * Checks the screen from layout to pixels: canvas sizes, conversions between spaces, drawing
 * order, what an error may cost, bounds, and the whole picture of a round. The tests put objects
 * below the Root of TestCanvas or free into the scene and read the result from rectangles, batches
 * or the pixels of a screenshot. Later expectations often build on the state that earlier ones
 * left, so their order matters.
 */
#include <gmock/gmock.h>

#include "Engine/UI/Bounds.h"
#include "Engine/UI/Camera.h"
#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Layouts.h"
#include "Engine/UI/Screen.h"
#include "Engine/UI/Testing/RoundPicture.h"
#include "Engine/UI/Testing/TestCanvas.h"

namespace Engine {
namespace {

struct ScreenTest : testing::Test, TestCanvas {
    // The pixels are all 255, so the sprite shows just its colour, whose text also names the
    // object. Size is set because 16 pixels at 100 a unit would give only 0.16 units.
    static Handle<SpriteRenderer> PutSprite(const char* colour, int order, float z, SceneObject* parent = nullptr) {
        auto object = SceneObject::Create(colour, parent);
        object->OwnTransform().SetLocalPosition({0, 0, z});
        auto sprite = object->Add<SpriteRenderer>();
        sprite->Sprite = Picture::FromPixels({16, 16, std::vector<std::uint8_t>(16 * 16 * 4, 255)});
        sprite->Size = {2, 2};
        sprite->Colour = Colour::Parse(colour);
        sprite->SortingOrder = order;
        return sprite;
    }
};

TEST_F(ScreenTest, TheReferenceSizeAlwaysFitsWhole) {
    struct Case {
        Vector2 Screen, Canvas;
    };
    auto corner = Put<Shape>("Corner", {});
    // Anchored to both corners and with no size of its own, it has to come out as large as the
    // root.
    corner->OwnTransform().SetAnchors({0, 0}, {1, 1});
    // The scale is the smaller of width / 1080 and height / 1920. For 1536 x 2048 these are 1.422
    // and 1.067, so the canvas is 1536 / 1.067 = 1440 wide and 2048 / 1.067 = 1920 high.
    for (auto [screen, canvas] : {Case{{1080, 1920}, {1080, 1920}},
                                  {{1440, 3200}, {1080, 2400}},
                                  {{1536, 2048}, {1440, 1920}},
                                  {{960, 540}, {3413.333f, 1920}}}) {
        Screen::Current().SetSize(screen);
        for (auto* rect : {&Root->OwnTransform(), &corner->OwnTransform()}) {
            EXPECT_NEAR(rect->Size().X, canvas.X, 0.01f);
            EXPECT_NEAR(rect->Size().Y, canvas.Y, 0.01f);
            // On an overlay canvas, world units are pixels.
            EXPECT_NEAR(rect->WorldCorners()[0].X, 0, 0.01f);
            EXPECT_NEAR(rect->WorldCorners()[2].X, screen.X, 0.01f);
            EXPECT_NEAR(rect->WorldCorners()[2].Y, screen.Y, 0.01f);
        }
    }
    EXPECT_FALSE(Root->Get<Canvas>()->ConversionCamera());
}

TEST_F(ScreenTest, PointsTravelBetweenScreenWorldAndCanvas) {
    auto camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->OwnTransform().SetPosition({3, 4, -10});
    camera->OwnTransform().SetLocalEuler({10, 20, 30});
    auto canvas = Root->Get<Canvas>();
    canvas->Mode = CanvasMode::Camera;
    canvas->PlaneDistance = 7;
    auto mark = Put("Mark", {200, -300, 10, 10});
    for (bool isOrthographic : {true, false}) {
        camera->Orthographic = isOrthographic;
        RebuildAllLayouts();
        Vector2 screen = WorldToScreen(mark->OwnTransform().Position(), camera);
        // Counted from the middle of 1080 x 1920: 540 + 200 = 740 and 960 - 300 = 660.
        EXPECT_NEAR(screen.X, 740, 0.05f);
        EXPECT_NEAR(screen.Y, 660, 0.05f);
        auto local = ScreenToLocal(Root->OwnTransform(), {740, 660}, canvas->ConversionCamera());
        ASSERT_TRUE(local);
        EXPECT_NEAR(local->X, 200, 0.05f);
        EXPECT_NEAR(local->Y, -300, 0.05f);

        Vector3 seen = camera->WorldToScreen(mark->OwnTransform().Position());
        EXPECT_NEAR(seen.Z, 7, 0.001f);
        EXPECT_LT((camera->ScreenToWorld(seen) - mark->OwnTransform().Position()).Length(), 0.001f);
        EXPECT_LT((camera->ToScreen().Project(mark->OwnTransform().Position()).Xy() - seen.Xy()).Length(), 0.05f);
        // The ray starts on the near plane, and a point further along it keeps the viewport
        // position the ray was made for.
        Ray ray = camera->ViewportRay({0.25f, 0.75f});
        EXPECT_NEAR(camera->WorldToViewport(ray.Origin).Z, camera->Near, 0.001f);
        EXPECT_NEAR(camera->WorldToViewport(ray.Origin + 5 * ray.Direction).X, 0.25f, 0.001f);
    }
    // Turned by a quarter, the mark's plane holds the view direction. The parallel rays of an
    // orthographic camera then never cross it, so there is no local point to give.
    mark->OwnTransform().SetLocalEuler({0, 90, 0});
    camera->Orthographic = true;
    EXPECT_FALSE(ScreenToLocal(mark->OwnTransform(), {740, 660}, camera)) << "Seen from its edge.";
}

TEST_F(ScreenTest, DrawsInOrder) {
    auto camera = SceneObject::Create("Camera")->Add<Camera>();
    camera->OwnTransform().SetPosition({0, 0, -10});
    Screen::Current().SetSize({108, 192});  // small pictures are quick
    auto colour = [&] { return TestGame::ColourAt(ReadPixels(Game.Screenshot()), 54, 96); };
    PutSprite("#FF0000", 0, 0);
    auto far = PutSprite("#00FF00", 0, 1);
    EXPECT_EQ(colour(), "#FF0000") << "The nearer one, whatever the hierarchy says.";
    far->SortingOrder = 1;
    EXPECT_EQ(colour(), "#00FF00");
    auto group = SceneObject::Create("Group")->Add<SortingGroup>();
    auto inGroup = PutSprite("#0000FF", 9, 0, &group->Owner());
    EXPECT_EQ(colour(), "#00FF00") << "Sorted as one, the order inside a group counts only there.";
    group->SortingOrder = 2;
    EXPECT_EQ(colour(), "#0000FF");
    inGroup->Owner().SetLayer(5);
    camera->Layers = ~(1u << 5);
    EXPECT_EQ(colour(), "#0000FF") << "The group's own layer decides.";
    group->Owner().SetLayer(5);
    EXPECT_EQ(colour(), "#00FF00");

    // Overlay canvases come last, with what their groups leave of them, cut by their masks.
    auto mask = Put<Mask>("Mask", {0, 0, 100, 100});
    // The screen is a tenth of 1080 x 1920, so the mask's 100 units are 10 pixels around the
    // middle, where the colour is read.
    auto cover = Put<Shape>("Cover", {0, 0, 400, 400}, &mask->Owner());
    cover->Colour = Colour::Parse("#FF0000");
    EXPECT_EQ(colour(), "#FF0000");
    mask->Owner().Add<CanvasGroup>()->Alpha = 0.6f;
    // 0.6 * 255 = 153 = 0x99 of the red cover, over 0.4 * 255 = 102 = 0x66 of the green sprite.
    EXPECT_EQ(colour(), "#996600");
    // The mask reaches 50 units below the middle. Taking 60 from its bottom leaves the middle
    // outside.
    mask->Bottom = 60;
    EXPECT_EQ(colour(), "#00FF00");
}

TEST_F(ScreenTest, AnErrorCostsOneGraphicLayoutOrHandler) {
    struct BrokenPicture : Graphic {
        void Draw(Painter&, const Placement&) override { throw IoError("drawing"); }
    };
    struct BrokenLayout : VerticalLayout {
        void PlaceHorizontally() override { throw IoError("layout"); }
    };
    Put<BrokenPicture>("Picture", {0, 0, 100, 100});
    Put<BrokenLayout>("Column", {0, 0, 100, 100});
    auto row = Put<HorizontalLayout>("Row", {0, 0, 100, 100});
    auto shape = Put<Shape>("Shape", {50, 50, 20, 20}, &row->Owner());
    int frames = 0;
    // The throwing handler is subscribed before the counting one, so the count shows that the next
    // handler still runs.
    auto failing = Canvas::BeforeDraw.Subscribe([] { throw IoError("handler"); });
    auto drawn = Canvas::BeforeDraw.Subscribe([&] { ++frames; });
    Game.StepFrame();
    EXPECT_EQ(frames, 1);
    // The row took its child from (50, 50) to its own middle, although the column put before it
    // threw.
    EXPECT_EQ(shape->OwnTransform().LocalPosition(), Vector3());
    Painter painter;
    Screen::Current().Paint(painter);
    EXPECT_FALSE(painter.Batches().empty());
    // One entry for each failure, in the order of the stages: layout, handlers, painting.
    EXPECT_THAT(TestGame::TakeErrors(),
                testing::ElementsAre("IOException : layout", "IOException : handler", "IOException : drawing"));
}

TEST_F(ScreenTest, BoundsUniteWhatIsSeen) {
    auto group = SceneObject::Create("Group");
    group->OwnTransform().SetPosition({5, 5, 5});
    EXPECT_EQ(Bounds(*group), Bounds({5, 5, 5}, {5, 5, 5}));
    PutSprite("#FFFFFF", 0, 1, group.Get())->OwnTransform().SetLocalScale(2);
    PutSprite("#000000", 0, -1, group.Get())->OwnTransform().SetLocalPosition({4, 0, -1});
    PutSprite("#808080", 0, 0, group.Get())->SetEnabled(false);
    // The first sprite is 2 * 2 = 4 wide around (5, 5, 6) and spans 3 to 7. The second is 2 wide
    // around (9, 5, 4) and ends at 10.
    EXPECT_EQ(Bounds(*group), Bounds({3, 3, 4}, {10, 7, 6}));
}

TEST_F(ScreenTest, ARoundStandsAsDrawn) {
    RoundPicture::Put(*Root);
    int frames = 0;
    auto drawn = Canvas::BeforeDraw.Subscribe([&] { ++frames; });
    Game.StepFrame();
    EXPECT_EQ(frames, 1);
    auto pixels = ReadPixels(Game.Screenshot());
    struct Case {
        const char* What;
        int X, Y;
        const char* Colour;
    };
    // Pixels count from the top left and are 1.5 times the units of RoundPicture. The hint's x of
    // 599 is 399.3 there, or 239.3 inside the card that starts at 160, which is on the frame's
    // left side from 237.5 to 241.5.
    for (auto [what, x, y, expected] : {Case{"sky", 5, 3, "#7FD8F1"},
                                        {"letter tile", 270, 330, "#EE5038"},
                                        {"daubed cell", 270, 410, "#FEC93C"},
                                        {"its edge", 310, 500, "#D69508"},
                                        {"hint around a cell", 599, 560, "#3BB273"},
                                        {"ring of the called ball", 640, 90, "#FEC93C"},
                                        {"rest of the bar", 370, 236, "#07395C"}}) {
        EXPECT_EQ(TestGame::ColourAt(pixels, x, y), expected) << what;
    }
}

}  // namespace
}  // namespace Engine
