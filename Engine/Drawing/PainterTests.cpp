/*
 * Draws small scenes with a Painter and checks what comes out, for the most part as pixels that a
 * headless Renderer has captured. Draw calls collect triangles in `Frame`, `Draw` turns these into
 * `_pixels`, and `Expect` and `Area` read only that last capture, so a check sees nothing that was
 * added after it. `Begin` starts the next scene within a test, while the painter's atlas lives on
 * from frame to frame. Other tests look at batches, atlas pages or the renderer's counts instead,
 * and some of them never call `Draw`. Random scenes compare whole images made in two ways.
 */
#include "Engine/Drawing/Painter.h"

#include <gmock/gmock.h>

#include <random>

#include "Engine/Drawing/Renderer.h"

using namespace Engine;
using namespace testing;

namespace {

const Colour Red{1, 0, 0, 1};
const Colour Green{0, 1, 0, 1};
const Colour Blue{0, 0, 1, 1};
// Fully transparent, unlike `Colour{}`, which stands for opaque white in the tests below.
const Colour None{0, 0, 0, 0};

// The local origin lands on (x, y), and turning and scaling happen around it. That is why most
// rectangles here are centred on zero: {-40, -40, 80, 80} at (50, 50) covers 10 to 90 both ways.
Matrix4 At(float x, float y, float degrees = 0, float scale = 1) {
    return Matrix4::Compose({x, y, 0}, Quaternion::FromEuler({0, 0, degrees}), {scale, scale, 1});
}

// Draws headless on a transparent ground of 100 x 100 pixels. Points count from the bottom left, like the screen's.
class PainterTest : public Test {
protected:
    void SetUp() override { Frame.Begin(100, 100); }

    // Captures what `Frame` holds so far and replaces the capture before. It doesn't begin a new
    // frame, so shapes that are added later join the same scene.
    void Draw() {
        // Never destroyed: at the end of the process SDL may be gone before it.
        static auto& renderer = *new Renderer();
        _pixels = renderer.Capture(Frame);
    }

    // The rows of a capture run from the top, so y is turned over: (2, 2) lies in row 97, at pixel
    // 9702 and byte 38808. Both coordinates must be from 0 to 99; nothing checks them.
    Colour Pixel(int x, int y) const {
        const std::uint8_t* rgba = &_pixels.Rgba[static_cast<std::size_t>((99 - y) * 100 + x) * 4];
        return {rgba[0] / 255.0f, rgba[1] / 255.0f, rgba[2] / 255.0f, rgba[3] / 255.0f};
    }

    // Compares colours multiplied by their alphas, so the colour of a fully transparent pixel
    // doesn't matter, and a faint one counts little. `expected` itself is given without that
    // multiplication.
    void Expect(int x, int y, Colour expected, float tolerance = 0.02f) const {
        Colour actual = Pixel(x, y);
        for (auto [a, b] : {std::pair{actual.R, expected.R}, {actual.G, expected.G}, {actual.B, expected.B}}) {
            EXPECT_NEAR(a * actual.A, b * expected.A, tolerance) << x << ", " << y << ": " << actual.Text();
        }
        EXPECT_NEAR(actual.A, expected.A, tolerance) << x << ", " << y;
    }

    // The sum of all alphas: the area that is covered, in pixels.
    float Area() const {
        float area = 0;
        // Starts at the first alpha byte. A pixel that an edge covers by half adds about 0.5,
        // which lets smooth edges add up to the true area.
        for (std::size_t i = 3; i < _pixels.Rgba.size(); i += 4) {
            area += _pixels.Rgba[i] / 255.0f;
        }
        return area;
    }

    Painter Frame;
    Pixels _pixels;
};

auto Quarters() {
    // Red and green above, blue and white below.
    Pixels pixels{20, 20, {}};
    // Rows count from the top: the first 200 of the 400 pixels are the upper ten rows, and i % 20
    // is the column.
    for (int i = 0; i < 400; ++i) {
        bool isLeft = i % 20 < 10;
        Colour c = i < 200 ? (isLeft ? Red : Green) : (isLeft ? Blue : Colour{});
        for (float channel : {c.R, c.G, c.B, c.A}) {
            pixels.Rgba.push_back(static_cast<std::uint8_t>(channel * 255));
        }
    }
    return Picture::FromPixels(std::move(pixels));
}

// The rectangle covers 10 to 90. Its lowest 10 pixels are the drop edge, so face and border stand
// on 20 to 90. The border takes 4 at each side, which leaves the gradient 24 to 86, with an even
// mix of red and blue at 55.
TEST_F(PainterTest, ShapesHaveFaceBorderAndDropEdge) {
    ShapeStyle style{.Fill = Red, .FillBottom = Blue, .Radius = 20, .Border = 4, .BorderColour = Green, .Edge = 10};
    style.EdgeColour = {1, 1, 1, 1};
    Frame.DrawShape({At(50, 50)}, {-40, -40, 80, 80}, style);
    Draw();
    Expect(50, 88, Green);
    Expect(50, 85, Red, 0.1f);
    Expect(50, 55, {0.5f, 0, 0.5f, 1}, 0.03f);
    Expect(50, 25, Blue, 0.1f);
    Expect(50, 21, Green);
    Expect(50, 15, {});
    // The last two points lie within the rectangle but outside its round corners: (12, 87) is
    // about 25 pixels from the corner's centre at (30, 70), more than the radius of 20.
    for (auto [x, y] : {std::pair{50, 91}, {50, 8}, {9, 50}, {12, 87}, {12, 12}}) {
        Expect(x, y, None);
    }
}

// An edge of 10 in a height of 3 would leave the face a height of -7. Nothing is compared; the
// test fails only if the call throws or crashes. The painter is a new one on which `Begin` was not
// called.
TEST_F(PainterTest, AShapeMayBeLowerThanItsEdge) {
    Painter().DrawShape({}, {0, 0, 100, 3}, {.Fill = Red, .FillBottom = Blue, .Edge = 10, .EdgeColour = Green});
}

TEST_F(PainterTest, EdgesAreSmoothAndCoverTheRightArea) {
    for (auto [degrees, radius, area] :
         {std::tuple{0.0f, 0.0f, 2500.0f}, {30.0f, 0.0f, 2500.0f}, {0.0f, 25.0f, 1963.5f}, {17.0f, 10.0f, 2414.2f}}) {
        Frame.Begin(100, 100);
        // The scale of 0.5 halves the side to 50 and the doubled radius to `radius`. Rounding
        // takes (4 - Pi) * radius² from the 2500: 85.8 at a radius of 10, and at 25 a circle is
        // left.
        Frame.DrawShape({At(50, 50, degrees, 0.5f)}, {-50, -50, 100, 100}, {.Radius = radius * 2});
        Draw();
        EXPECT_NEAR(Area(), area, area * 0.01f) << degrees << " degrees, radius " << radius;
    }
}

TEST_F(PainterTest, RingsFillClockwiseFromTheTop) {
    Frame.DrawRing({At(50, 50)}, {-40, -40, 80, 80}, {.Amount = 0.25f, .Thickness = 10, .Fill = Red, .Ground = Blue});
    Draw();
    // About 35 pixels from the centre, so between the radii 30 and 40 of the ring. A quarter
    // clockwise from the top is the upper right one.
    Expect(75, 75, Red);
    Expect(25, 75, Blue);
    Expect(75, 25, Blue);
    Expect(50, 50, None);
    EXPECT_NEAR(Area(), Pi * (40 * 40 - 30 * 30), 12);
}

TEST_F(PainterTest, PicturesAreWholeSlicedTiledOrFilled) {
    auto picture = Quarters();
    Rect rect{-40, -40, 80, 80};
    auto draw = [&](const PictureStyle& style) {
        Frame.Begin(100, 100);
        Frame.DrawPicture({At(50, 50)}, rect, *picture, style);
        Draw();
    };
    draw({});
    Expect(30, 70, Red);
    Expect(70, 70, Green);
    Expect(30, 30, Blue);
    Expect(5, 50, None);
    // The corners keep their pixels: the left column covers 10 to 15 and the right one 81 to 90.
    // Only the picture's middle stretches between them.
    draw({.Mode = PictureMode::Sliced, .Left = 5, .Right = 9, .Top = 5, .Bottom = 9});
    Expect(13, 87, Red);
    Expect(83, 87, Green);
    // Tiles of 20 pixels fit four times into 80. The one from 10 to 30 has its red quarter at x 10
    // to 20 and y 20 to 30.
    draw({.Mode = PictureMode::Tiled});
    Expect(15, 25, Red);
    Expect(75, 85, Red);
    Expect(85, 75, {});
    // `Method` and `Origin` keep their defaults, a full circle from the top, so a quarter shows
    // just the upper right.
    draw({.Mode = PictureMode::Filled, .Amount = 0.25f, .Clockwise = true});
    Expect(70, 70, Green);
    Expect(30, 70, None);
    Expect(70, 30, None);
    draw({.Mode = PictureMode::Filled, .Amount = 0.25f, .Method = FillMethod::Horizontal, .Origin = 1});
    Expect(80, 70, Green);
    Expect(60, 70, None);
    // The picture lies at its own size on x 40 to 60 and y 10 to 30. Points beside and above it
    // repeat its nearest outermost pixel, so (88, 85) has the colour of its top right corner.
    draw({.Mode = PictureMode::Extended});
    Expect(45, 25, Red);
    Expect(12, 25, Red);
    Expect(88, 25, Green);
    Expect(88, 15, {});
    Expect(45, 85, Red);
    Expect(88, 85, Green);
    // `draw` holds `rect` by reference and sees the change. In 80 x 40 the square picture becomes
    // 40 x 40 and covers x 30 to 70.
    rect = {-40, -20, 80, 40};
    draw({.PreserveAspect = true});
    Expect(25, 50, None);
    Expect(35, 60, Red);
}

// Frames count from 0, along the upper row first. Both points are near opposite corners, so one
// quarter has to fill the whole rectangle for them to match.
TEST_F(PainterTest, OfASheetOnePictureIsSeen) {
    Look look;
    look.Set("_Columns", 2.0f);
    look.Set("_Rows", 2.0f);
    int frame = 0;
    for (auto colour : {Red, Green, Blue, Colour()}) {
        look.Set("_Frame", static_cast<float>(frame++));
        Frame.Begin(100, 100);
        Frame.DrawPicture({At(50, 50), 1, &look}, {-40, -40, 80, 80}, *Quarters());
        Draw();
        Expect(12, 12, colour);
        Expect(87, 87, colour);
    }
}

TEST_F(PainterTest, LooksAndAlphaColourEverything) {
    Look look;
    look.Set("_Color", Colour{0.5f, 1, 1, 1});
    look.Set("_FillColor", Colour{0, 0, 1, 0.5f});
    // A name the painter has no use for must not disturb the others.
    look.Set("_Unknown", 3.0f);
    Frame.DrawShape({At(25, 50), 1, &look}, {-20, -20, 40, 40}, {.Fill = Red});
    Frame.DrawPicture({At(75, 50), 1, &look}, {-20, -20, 40, 40}, *Quarters());
    Frame.DrawShape({At(50, 10), 0.5f}, {-5, -5, 10, 10}, {.Fill = Red});
    Draw();
    // `_Color` multiplies first, which makes red (0.5, 0, 0). Then `_FillColor` pulls it halfway
    // to blue, as its alpha is 0.5: (0.25, 0, 0.5).
    Expect(25, 50, {0.25f, 0, 0.5f, 1});
    Expect(65, 60, {0.25f, 0, 0.5f, 1});
    Expect(50, 10, {1, 0, 0, 0.5f});

    Look grey;
    grey.Set("_Saturation", 0.0f);
    Frame.Begin(100, 100);
    Frame.DrawShape({At(25, 50), 1, &grey}, {-20, -20, 40, 40}, {.Fill = Red});
    Frame.DrawPicture({At(75, 50), 1, &grey}, {-20, -20, 40, 40}, *Quarters());
    Draw();
    Expect(25, 50, {0.3f, 0.3f, 0.3f, 1});
    Expect(65, 60, {0.3f, 0.3f, 0.3f, 1});
}

TEST_F(PainterTest, MasksCutWhatIsDrawnWithinThem) {
    Rect all{0, 0, 100, 100};
    // The inset moves the left side to 20, with a hard edge, since the softness across is 0.
    // Upwards and downwards the mask fades over 20 pixels inside of 10 and 90.
    Frame.PushMask({}, {10, 10, 80, 80}, {.Left = 10, .Softness = {0, 20}});
    // The radius is cut to 30, half of the side, so this mask is a circle.
    Frame.PushMask(At(50, 50), {-30, -30, 60, 60}, {.Radius = 1000});
    Frame.DrawShape({}, all, {.Fill = Red});
    Frame.PopMask();
    Frame.DrawShape({}, all, {.Fill = Blue});
    Frame.PopMask();
    Frame.DrawShape({}, {0, 0, 5, 5}, {.Fill = Green});
    Draw();
    Expect(50, 50, Blue);
    Expect(15, 50, None);
    Expect(21, 50, Blue);
    // The middle of this pixel is at y 20.5, which is 10.5 of the 20 pixels into the fade: 0.525.
    // It lies outside the circle, so no red is below the blue.
    Expect(25, 20, {0, 0, 1, 0.525f}, 0.03f);
    Expect(50, 8, None);
    Expect(2, 2, Green);

    Frame.Begin(100, 100);
    Frame.PushMask(At(50, 50, 30), {-30, -30, 60, 60}, {.Radius = 1000});
    Frame.DrawShape({}, all, {.Fill = Red});
    Draw();
    EXPECT_NEAR(Area(), Pi * 900, 28) << "no gaps between the pieces of a round mask";
    Frame.PopMask();
    EXPECT_THROW(Frame.PopMask(), Base::InvalidOperationError);

    // These circles reach far beyond the screen and contain all of it, so cutting must leave the
    // shape there. The uneven step tries many sizes of contour.
    for (float size = 1000; size < 4000; size += 171.3f) {
        Frame.Begin(100, 100);
        Frame.PushMask(At(50, 50), {-size / 2, -size / 2, size, size}, {.Radius = size});
        Frame.DrawShape({}, all, {.Fill = Red});
        Frame.PopMask();
        EXPECT_FALSE(Frame.Batches()[0].Indices.empty()) << "a round mask of " << size;
    }
}

TEST_F(PainterTest, TextsShowFaceOutlineAndShadow) {
    TextStyle style{.Size = 100};
    TextPaint paint{.Fill = Red, .Outline = 6, .OutlineColour = Green, .Shadow = {30, 0}, .ShadowColour = Blue};
    Frame.DrawText({At(50, 50)}, TextLayout("I", style, {-50, -50, 100, 100}), paint);
    Draw();
    Expect(50, 50, Red);
    Expect(50 + 10, 50, Green);
    Expect(50 + 30, 50, Blue);
    // The shadow falls only to the side of its offset, so the mirrored point stays empty.
    Expect(50 - 30, 50, None);
}

TEST_F(PainterTest, TextsShrinkInTheirPlace) {
    TextLayout layout("O", {.Size = 80}, {-50, -50, 100, 100});
    Frame.DrawText({At(50, 50)}, layout, {.Fill = Red});
    Draw();
    float whole = Area();
    // Letters are baked in steps of sizes, and here the next step is still the whole size. The text has to look smaller
    // all the same.
    Frame.Begin(100, 100);
    Frame.DrawText({At(50, 50, 0, 0.8f)}, layout, {.Fill = Red});
    Draw();
    // Both sides shrink to 0.8, so the area shrinks to 0.8² = 0.64. Comparing with the whole text
    // spares the test from knowing the letter's shape.
    EXPECT_NEAR(Area() / whole, 0.64f, 0.02f);
}

TEST_F(PainterTest, LettersAreNeverBakedAtAnySize) {
    TextLayout layout("I", {.Size = 10000}, {-5000, -5000, 10000, 10000});
    Frame.DrawText({At(50, 50)}, layout, {.Fill = Red});
    // The pages are looked at before `Draw`, as the painter bakes letters while the text is being
    // added.
    for (const auto& page : Frame.Pieces().Pages()) {
        EXPECT_LE(page.Height, Atlas::PageSize);
    }
    Draw();
    Expect(50, 50, Red);
}

// Shapes, pictures and letters all over each other.
class RandomScene {
public:
    explicit RandomScene(unsigned seed) : _random(seed) {}

    // Picks a random thing and returns a function that draws it, the same way at each call: all
    // random numbers are taken here and copied into it. The function for pictures also holds
    // `this`, so the scene must outlive what it returned. About a third of the things are turned
    // and most colours are opaque, so batches with and without blending both occur.
    std::function<void(Painter&)> Next() {
        auto number = [&](float from, float to) { return std::uniform_real_distribution<float>(from, to)(_random); };
        Placement place{At(number(0, 100), number(0, 100), number(0, 1) < 0.3f ? number(0, 360) : 0)};
        Colour colour{number(0, 1), number(0, 1), number(0, 1), number(0, 1) < 0.7f ? 1 : number(0.2f, 1)};
        float size = number(5, 60);
        Rect rect{-size / 2, -size / 2, size, size};
        switch (_random() % 3) {
            case 0:
                return [=](Painter& painter) {
                    painter.DrawShape(place, rect, {.Fill = colour, .Radius = size / 5, .Edge = size / 8});
                };
            case 1:
                return [=, this](Painter& painter) { painter.DrawPicture(place, rect, *_picture, {.Tint = colour}); };
            default:
                return [=](Painter& painter) {
                    painter.DrawText(place, TextLayout("75", {.Size = size}, rect), {.Fill = colour});
                };
        }
    }

private:
    std::mt19937 _random;
    // One picture for the whole scene, so that its draws can share one baked piece.
    decltype(Quarters()) _picture = Quarters();
};

// Draws each thing alone and lays the captures over each other by hand, in order. Then all of them
// go into one frame, where the painter may gather them into batches, and the result must look the
// same.
TEST_F(PainterTest, HoweverShapesAreGatheredTheirOrderIsSeen) {
    for (unsigned seed = 0; seed < 10; ++seed) {
        RandomScene scene(seed);
        std::vector<std::function<void(Painter&)>> things;
        std::vector<Colour> expected(10'000, Colour{0, 0, 0, 0});
        for (int i = 0; i < 30; ++i) {
            things.push_back(scene.Next());
            Frame.Begin(100, 100);
            things.back()(Frame);
            Draw();
            for (std::size_t at = 0; at < expected.size(); ++at) {
                const std::uint8_t* rgba = &_pixels.Rgba[at * 4];
                float alpha = rgba[3] / 255.0f;
                // `below` is already multiplied by its alpha and the captured channel is not, so
                // only the latter is multiplied here. `expected` thus holds multiplied colours,
                // and the comparison at the end multiplies the capture to match.
                auto over = [&](float below, int channel) {
                    return below * (1 - alpha) + rgba[channel] / 255.0f * alpha;
                };
                auto& pixel = expected[at];
                pixel = {over(pixel.R, 0), over(pixel.G, 1), over(pixel.B, 2), pixel.A * (1 - alpha) + alpha};
            }
        }
        Frame.Begin(100, 100);
        for (const auto& draw : things) {
            draw(Frame);
        }
        Draw();
        float furthest = 0;
        for (std::size_t at = 0; at < expected.size(); ++at) {
            const std::uint8_t* rgba = &_pixels.Rgba[at * 4];
            furthest = std::max(furthest, std::abs(rgba[0] / 255.0f * rgba[3] / 255.0f - expected[at].R));
        }
        // Leaves room for rounding, which adds up over 30 captures of 8 bits a channel.
        EXPECT_LT(furthest, 0.06f) << seed;
    }
}

// After each change, what the renderer shows piece by piece must equal a full capture of the same
// frame on black. Painting the same things again must give it nothing to show.
TEST_F(PainterTest, AWindowGetsOnlyWhatChanged) {
    Renderer renderer;
    RandomScene scene(1);
    std::mt19937 random(2);
    std::vector<std::function<void(Painter&)>> things;
    auto paint = [&] {
        Frame.Begin(100, 100);
        for (const auto& draw : things) {
            draw(Frame);
        }
    };
    for (int step = 0; step < 60; ++step) {
        // Each step adds a thing, removes one, or moves one to the top.
        if (step % 3 == 2) {
            // `things` is never empty here, which the remainder needs: steps 0 and 1 both add, and
            // later steps add more than they remove.
            things.erase(things.begin() + random() % things.size());
        } else if (step % 7 == 6) {
            // The first thing is drawn first and lies at the bottom; this puts it above all
            // others.
            std::rotate(things.begin(), things.begin() + 1, things.end());
        } else {
            things.insert(things.begin() + random() % (things.size() + 1), scene.Next());
        }
        paint();
        renderer.Show(Frame);
        EXPECT_EQ(renderer.Shown().Rgba, renderer.Capture(Frame, {0, 0, 0, 1}).Rgba) << step;
        paint();
        EXPECT_FALSE(renderer.Show(Frame)) << step;
    }
    // Copied, because the next `Show` brings new counts.
    const auto change = *Renderer::LastShown();
    // The frame is the same as before, yet `Show` now has to draw all of it, with one call for
    // each batch.
    renderer.ForgetShown();
    EXPECT_TRUE(renderer.Show(Frame));
    const auto all = *Renderer::LastShown();
    EXPECT_EQ(all.Batches, Frame.Batches().size());
    EXPECT_EQ(all.DrawCalls, all.Batches);
    EXPECT_GT(all.Triangles, change.Triangles);
}

// Each group lies one pixel from the last and overlaps it, so their order matters. Masks cut the
// triangles themselves, so a new mask alone needs no new batch.
TEST_F(PainterTest, AScreenIsAFewBatches) {
    auto picture = Quarters();
    for (int i = 0; i < 50; ++i) {
        auto x = static_cast<float>(i);
        Frame.PushMask({}, {x, x, 40, 40}, {.Radius = 10});
        Frame.DrawShape({At(x, x)}, {0, 0, 30, 30}, {.Radius = 5});
        Frame.DrawPicture({At(x, x)}, {0, 0, 20, 20}, *picture);
        Frame.DrawText({At(x, x)}, TextLayout("12 🎁", {}, {0, 0, 100, 20}));
        Frame.PopMask();
    }
    EXPECT_LE(Frame.Batches().size(), 5u) << "Small shapes that lie on texts join them.";
}

TEST_F(PainterTest, OnlyWhatItsMaskShowsIsBaked) {
    // Turned by 45 degrees, the square reaches 28.3 pixels from its centre, from about y 22 to 78.
    // Of the ten pictures, stacked from 0 to 200, only the three from 20 to 80 touch it.
    Frame.PushMask(At(50, 50, 45), {-20, -20, 40, 40});
    std::vector<Base::Ref<const Picture>> pictures;
    for (int i = 0; i < 10; ++i) {
        pictures.push_back(Quarters());
        Frame.DrawPicture({At(50, static_cast<float>(i) * 20)}, {-10, 0, 20, 20}, *pictures.back());
    }
    Frame.PopMask();
    EXPECT_LT(Frame.Pieces().Pages()[0].Changes.size(), 8u);
    Draw();
    // The whole diamond has 2 * 28.3². The pictures are 20 wide, so beyond 10 pixels from the
    // middle a triangle of 18.3² is missing on each side.
    EXPECT_NEAR(Area(), 2 * 28.3f * 28.3f - 2 * 18.3f * 18.3f, 6) << "a square on its corner, without its sides";
}

// A picture whose size changes with every frame must not fill the textures.
TEST_F(PainterTest, GrowingPicturesAreBakedInSteps) {
    auto picture = Picture::Read(
        "<svg xmlns='http://www.w3.org/2000/svg' width=\"100\" height=\"100\"><rect width='100' "
        "height='100' fill='#f00'/></svg>");
    // The width grows by one pixel a frame, from 50 to 249. Baking each size would make 200
    // changes to the page.
    for (int frame = 0; frame < 200; ++frame) {
        Frame.Begin(100, 100);
        Frame.DrawPicture({}, {0, 0, 50.0f + static_cast<float>(frame), 50}, *picture);
    }
    EXPECT_LT(Frame.Pieces().Pages()[0].Changes.size(), 20u);
    Draw();
    Expect(20, 20, Red);
}

TEST_F(PainterTest, LargePicturesHavePagesOfTheirOwn) {
    auto large = Picture::FromPixels({1500, 1500, std::vector<std::uint8_t>(1500 * 1500 * 4, 255)});
    Frame.DrawPicture({}, {0, 0, 1500, 1500}, *large, {.Tint = Red});
    Frame.DrawShape({}, {0, 0, 50, 100}, {.Fill = Blue});
    Draw();
    Expect(80, 80, Red);
    Expect(20, 20, Blue);

    // The last row is that of the page, give or take a rounding error.
    auto tall = Picture::FromPixels({10, 1500, std::vector<std::uint8_t>(10 * 1500 * 4, 255)});
    Frame.Begin(100, 100);
    // Only the lowest 90 of these 1030.1 pixels are on the screen.
    Frame.DrawPicture({}, {75, 10, 10, 1030.1f}, *tall, {.Tint = Green});
    Draw();
    Expect(80, 80, Green);
}

TEST(Atlas, ForgetsWhatNoFrameNeedsAnyMore) {
    Atlas atlas;
    std::vector<std::uint32_t> pixels(1000 * 1000);
    // Plays a painter's frame on the bare atlas. `Trim` comes before the lookups, so a piece that
    // it drops is added again within the same frame.
    auto frame = [&](int firstPicture, int count) {
        atlas.Trim();
        for (int i = firstPicture; i < firstPicture + count; ++i) {
            Atlas::Key key{static_cast<std::uint64_t>(i)};
            if (!atlas.Find(key)) {
                atlas.Add(key, pixels, {.Width = 1000, .Height = 1000});
            }
        }
    };
    // Thirty pictures of a million pixels each, but only one in any frame: the pages must not pile
    // up.
    for (int i = 0; i < 30; ++i) {
        frame(i, 1);
    }
    EXPECT_LE(atlas.Pages().size(), 6u);
    // A frame that needs more than usual is not baked again and again.
    frame(1000, 20);
    frame(1000, 20);
    frame(1000, 20);
    auto id = atlas.Id();
    // The same twenty pictures once more. An unchanged id shows that the atlas has settled on
    // them.
    frame(1000, 20);
    EXPECT_EQ(atlas.Id(), id);
}

}  // namespace
