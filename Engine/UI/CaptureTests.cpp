#include "Engine/UI/Capture.h"

#include <gtest/gtest.h>

#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Testing/TestCanvas.h"

namespace Engine {

TEST(CaptureTests, APartOfTheSceneBecomesAPicture) {
    TestCanvas canvas;
    auto panel = canvas.Put("Panel", {200, 100, 100, 50});
    canvas.Put<Shape>("Left", {-25, 0, 50, 50}, panel)->Fill = Colour::Parse("#FF0000");
    canvas.Put<Shape>("Hidden", {0, 0, 100, 50}, panel)->Owner().SetActive(false);
    auto faint = canvas.Put<Shape>("Faint", {25, -12.5f, 50, 25}, panel);
    faint->Fill = Colour::Parse("#0000FF");
    faint->Owner().Add<CanvasGroup>()->Alpha = 0.5f;
    // This shape lies over the panel, but doesn't belong to it.
    canvas.Put<Shape>("Cover", {200, 100, 100, 50});

    const auto pixels = Capture::Current().Take(panel->OwnTransform(), 20, 10);
    auto alpha = [&](int x, int y) { return pixels.Rgba[static_cast<std::size_t>(y * 20 + x) * 4 + 3]; };
    EXPECT_EQ(TestGame::ColourAt(pixels, 4, 2), "#FF0000");
    EXPECT_EQ(TestGame::ColourAt(pixels, 15, 7), "#0000FF");
    EXPECT_EQ(alpha(4, 2), 255);
    EXPECT_NEAR(alpha(15, 7), 128, 1);
    EXPECT_EQ(alpha(15, 2), 0);
}

}  // namespace Engine
