/*
 * Checks pictures of a part of the scene by reading single pixels or counting them. Both tests
 * build a panel on a TestCanvas and hand its transform to Take, whose pixels come in rows from the
 * top, four bytes each with alpha last. The first looks at what belongs in a picture, the second
 * at whether a masked label keeps to its rectangle and still shows usual letters whole.
 */
#include "Engine/UI/Capture.h"

#include <gtest/gtest.h>

#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Label.h"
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

    // One pixel stands for 5 units, 100 / 20 across and 50 / 10 down. Left fills columns 0 to 9,
    // Faint columns 10 to 19 of rows 5 to 9, so (15, 2) must stay empty.
    const auto pixels = Capture::Current().Take(panel->OwnTransform(), 20, 10);
    auto alpha = [&](int x, int y) { return pixels.Rgba[static_cast<std::size_t>(y * 20 + x) * 4 + 3]; };
    EXPECT_EQ(TestGame::ColourAt(pixels, 4, 2), "#FF0000");
    EXPECT_EQ(TestGame::ColourAt(pixels, 15, 7), "#0000FF");
    EXPECT_EQ(alpha(4, 2), 255);
    // Half of 255 is 127.5, which may be rounded either way.
    EXPECT_NEAR(alpha(15, 7), 128, 1);
    EXPECT_EQ(alpha(15, 2), 0);
}

// A name from outside covers nothing beside its label, however that is turned and scaled, and usual names stay whole.
TEST(CaptureTests, AMaskedLabelEndsAtItsRectangle) {
    TestCanvas canvas;
    auto panel = canvas.Put("Panel", {0, 0, 400, 400});
    auto label = canvas.Put<Label>("Name", {0, 0, 200, 50}, panel);
    label->Wrap = false;
    std::string stacked = "M";
    for (int i = 0; i < 60; i++) {
        stacked += "\u0301\u0323";
    }
    for (const auto& name : {std::string(50, 'W'), stacked}) {
        for (const auto [degrees, scale] : {std::pair(0.0f, 1.0f), {30.0f, 1.3f}}) {
            label->OwnTransform().SetLocalEuler({0, 0, degrees});
            label->OwnTransform().SetLocalScale(scale);
            const auto countOutside = [&] {
                const auto pixels = Capture::Current().Take(panel->OwnTransform(), 400, 400);
                int outside = 0;
                for (int at = 0; at < 400 * 400; at++) {
                    const Vector2 point(static_cast<float>(at % 400) - 199.5f, 199.5f - static_cast<float>(at / 400));
                    const auto local = label->OwnTransform().ToLocal(panel->OwnTransform().ToWorld(point));
                    // The rectangle ends at 100 and 25 in the label's own units. At size 36 the
                    // mask reaches 3.6 further, which the limits of 105 and 30 allow for.
                    outside += pixels.Rgba[static_cast<std::size_t>(at) * 4 + 3] > 0 &&
                               (std::abs(local.X) > 105 || std::abs(local.Y) > 30);
                }
                return outside;
            };
            label->Text = name;
            // SetName left the mask on in the round before. Without it letters must spill out, or
            // the zero below would prove nothing.
            label->Masked = false;
            EXPECT_GT(countOutside(), 100);
            label->SetName(name);
            EXPECT_EQ(countOutside(), 0);
        }
    }

    // At the left edge, a hook that reaches back from its letter leaves the rectangle.
    label->Horizontal = HorizontalAlignment::Left;
    for (const auto* name : {"jÅgy", "Ẫ", "Ģț", "小龍", "😀"}) {
        label->SetName(name);
        const auto masked = Capture::Current().Take(panel->OwnTransform(), 400, 400).Rgba;
        label->Masked = false;
        EXPECT_EQ(masked, Capture::Current().Take(panel->OwnTransform(), 400, 400).Rgba) << name;
    }
}

}  // namespace Engine
