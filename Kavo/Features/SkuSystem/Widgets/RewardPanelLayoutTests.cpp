/*
 * Checks the layout engine with plain numbers, without views. Items() builds a request with round
 * sizes, a test changes what it needs, and Text() runs Compute() and writes the result as one
 * string to compare. Separators are not in that string and are checked on their own.
 */
#include <gmock/gmock.h>

#include "Kavo/Features/SkuSystem/Widgets/RewardPanelLayoutEngine.h"

namespace Kavo::Features::SkuSystem {

using RewardPanelLayoutEngine::Compute;
using RewardPanelLayoutEngine::LayoutRequest;

namespace {

// Describes a layout, for example as "prime (0 60) 200 | -120 -110, 0 -110 | 100 | 3": the prime reward's place and
// width, the items' places and width, and the number of columns.
std::string Text(const LayoutRequest& request) {
    auto at = [](Vector2 place) { return Base::Text::From(place.X) + " " + Base::Text::From(place.Y); };
    const auto layout = Compute(request);
    std::string text;
    if (layout.Prime) {
        text = "prime (" + at(layout.Prime->Position) + ") " + Base::Text::From(layout.Prime->Size.X) + " | ";
    }
    for (const auto& item : layout.Items) {
        text += (&item == layout.Items.data() ? "" : ", ") + at(item.Position);
    }
    if (!layout.Items.empty()) {
        text += " | " + Base::Text::From(layout.Items[0].Size.X) + " | ";
    }
    // Without a prime reward and items only the number of columns is left, as in "0".
    return text + std::to_string(layout.ColumnsPerRow);
}

LayoutRequest Items(int count, RewardLayoutSettings settings = {}, Vector2 container = {400, 400}) {
    return {.Settings = settings,
            .ItemCount = count,
            .ItemNaturalSize = {100, 100},
            .SeparatorNaturalSize = {10, 40},
            .ContainerSize = container};
}

}  // namespace

TEST(RewardPanelLayoutTests, ARowStandsInTheMiddle) {
    const auto row = Compute(Items(3));
    EXPECT_EQ(Text(Items(3)), "-120 0, 0 0, 120 0 | 100 | 3");
    ASSERT_EQ(row.Separators.size(), 2u);
    EXPECT_EQ(row.Separators[0], (RewardPanelLayoutEngine::Placement{{-60, 0}, {10, 40}}));
    EXPECT_EQ(Text(Items(0)), "0");
    // Four items with three gaps of 20 need 460 of the 400 available. The gaps stay, so each item
    // gets (400 - 60) / 4 = 85. Eight would get 32.5, so ItemScaleMin holds them at 75, and the
    // row runs out over the container.
    EXPECT_EQ(Text(Items(4, {.ScaleDownEnabled = true})), "-157.5 0, -52.5 0, 52.5 0, 157.5 0 | 85 | 4");
    EXPECT_EQ(Text(Items(8, {.ScaleDownEnabled = true})).substr(0, 6), "-332.5") << "Never smaller than allowed.";
    EXPECT_EQ(Text(Items(2, {.ScaleDownEnabled = true}, {900, 900})), "-60 0, 60 0 | 100 | 2") << "And never larger.";
}

TEST(RewardPanelLayoutTests, ThePrimeRewardStandsAboveTheOthersOrApart) {
    auto request = Items(3);
    request.HasPrime = true;
    // Prime reward, gap and items are 200 + 20 + 100 = 320 high and centred together: the prime's
    // centre is at 160 - 100 = 60, that of the items at -160 + 50 = -110.
    EXPECT_EQ(Text(request), "prime (0 60) 200 | -120 -110, 0 -110, 120 -110 | 100 | 3");
    request.PrimeContainerSize = {150, 150};
    EXPECT_EQ(Text(request), "prime (0 0) 200 | -120 0, 0 0, 120 0 | 100 | 3");
    request.Settings.ScaleDownEnabled = true;
    EXPECT_EQ(Text(request).substr(0, 15), "prime (0 0) 150");
    request.ItemCount = 0;
    request.PrimeContainerSize.reset();
    request.PrimeNaturalSize = {150, 150};
    EXPECT_EQ(Text(request), "prime (0 0) 300 | 1");
}

TEST(RewardPanelLayoutTests, AGridTakesTheShapeThatSuitsIt) {
    RewardLayoutSettings grid{.LayoutMode = RewardPanelLayoutMode::FlexibleGrid, .MaxRows = 2};
    EXPECT_EQ(Text(Items(5, grid)), "-120 60, 0 60, 120 60, -60 -60, 60 -60 | 100 | 3");
    // Separators stand between neighbours in a row: two in the first, one in the second.
    EXPECT_EQ(Compute(Items(5, grid)).Separators.size(), 3u);
    grid.MaxRows = 0;
    EXPECT_EQ(Compute(Items(5, grid, {360, 100})).ColumnsPerRow, 3) << "As many as fit.";
    EXPECT_EQ(Compute(Items(5, grid, {50, 100})).ColumnsPerRow, 1);
    grid.ScaleDownEnabled = true;
    // Two columns leave (200 - 20) / 2 = 90 for an item, above the minimum of 75.
    EXPECT_EQ(Text(Items(4, grid, {200, 200})), "-55 55, 55 55, -55 -55, 55 -55 | 90 | 2");
    EXPECT_EQ(Compute(Items(4, grid, {1000, 100})).ColumnsPerRow, 4);
    EXPECT_EQ(Compute(Items(6, grid, {1000, 1000})).ColumnsPerRow, 3) << "Of those that fit the one like a square.";
}

}  // namespace Kavo::Features::SkuSystem
