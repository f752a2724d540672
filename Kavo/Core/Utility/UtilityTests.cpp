/*
 * Checks the utilities that need no scene: texts, versions, random choice and shipped files.
 * Random numbers come from a fixed seed wherever a result depends on the draw, so a run can be
 * repeated. The file test builds its own folder and opens it as the game's assets.
 */
#include <gmock/gmock.h>

#include "Base/Files.h"
#include "Base/Testing/TestFolder.h"
#include "Engine/Testing/TestGame.h"

#include "Kavo/Core/Utility/AppVersion.h"
#include "Kavo/Core/Utility/DigitWidth.h"
#include "Kavo/Core/Utility/LanguageCode.h"
#include "Kavo/Core/Utility/LocalConfigLoader.h"
#include "Kavo/Core/Utility/RandomUtils.h"
#include "Kavo/Core/Utility/ShuffleBag.h"
#include "Kavo/Core/Utility/TimeText.h"
#include "Kavo/Core/Utility/WeightedRandomPicker.h"

namespace Kavo::Core {

using testing::UnorderedElementsAre;

TEST(UtilityTests, PlayersReadTexts) {
    // Covers the edges: a negative time, the first full hour, and the last second before days
    // appear.
    const std::pair<std::int64_t, const char*> times[] = {
        {-5, "00:00"},
        {59, "00:59"},
        {429, "07:09"},
        {3600, "1:00:00"},
        {18429, "5:07:09"},
        {86399, "23:59:59"},
        {2 * 86400 + 18429, "2d 5h"},
    };
    for (const auto& [seconds, text] : times) {
        EXPECT_EQ(FormatTimeSpan(seconds), text);
    }
    // Only runs of digits get the fixed width, rounded here from 0.555 to 0.56; the colon stays
    // outside and keeps its own.
    EXPECT_EQ(WithEvenDigits("12:345 left", 0.555f), "<mspace=0.56em>12</mspace>:<mspace=0.56em>345</mspace> left");
    EXPECT_EQ(WithEvenDigits("x7", 20, "px"), "x<mspace=20px>7</mspace>");
    // Hebrew has a code of its own, IW, while Hindi falls back to EN.
    EXPECT_EQ(LanguageCodeOf("German") + LanguageCodeOf("Hebrew") + LanguageCodeOf("Hindi"), "DEIWEN");
}

TEST(UtilityTests, VersionsAreComparedByNumbers) {
    // Parts count as numbers, so 10 is above 9. One that can't be read as a number, such as 2b, or
    // that is too large, ranks below 1, and -1 ranks below a part that is left out.
    const struct {
        const char* Smaller;
        const char* Larger;
    } cases[] = {{"2", "10"}, {"1.9", "1.10"}, {"", "0.0.1"}, {"1.2b", "1.1"}, {"1.-1", "1"}, {"1.99999999999", "1.1"}};
    for (const auto& [smaller, larger] : cases) {
        EXPECT_TRUE(CompareAppVersions(smaller, larger) < 0) << smaller;
        EXPECT_TRUE(CompareAppVersions(larger, smaller) > 0) << smaller;
    }
    // Parts that are left out, empty or unreadable equal 0, and spaces or a plus sign make no
    // difference.
    for (const char* same : {"1", "1.0.0", " 1 .+0", "1..0", "1.x"}) {
        EXPECT_TRUE(CompareAppVersions(same, "1.0") == 0) << same;
    }
}

TEST(UtilityTests, APickerGoesByWeights) {
    Random random(5);
    WeightedRandomPicker<char> picker(random);
    EXPECT_THROW(picker.Pick(), InvalidOperationError);
    picker.Add('a', 0);
    // Having an item isn't enough: the total weight is still 0.
    EXPECT_THROW(picker.Pick(), InvalidOperationError);
    picker.Add('b', 1);
    picker.Add('c', 0);
    picker.Add('d', 3);
    EXPECT_THROW(picker.Add('e', -1), ArgumentError);
    // The total is 4 by now, so adding the largest int would overflow the running sum.
    EXPECT_THROW(picker.Add('e', std::numeric_limits<int>::max()), ArgumentError);
    std::map<char, int> counts;
    for (int i = 0; i < 4000; i++) {
        counts[picker.Pick()]++;
    }
    // The sums are a 0, b 1, c 1 and d 4. A draw of 0 finds b and 1 to 3 find d, so a and c never
    // appear, nor does the refused e.
    EXPECT_EQ(counts.size(), 2u);
    // d has 3 of 4 parts of the weight: 3000 of 4000 picks.
    EXPECT_NEAR(counts['d'], 3000, 100);
}

TEST(UtilityTests, ABagGivesAllBeforeItRepeatsItself) {
    ShuffleBag<int> bag({1, 2, 3}, Random(5));
    // A cycle after the first leaves out the last pick.
    std::vector<int> first{bag.PickNext(), bag.PickNext(), bag.PickNext()};
    EXPECT_THAT(first, UnorderedElementsAre(1, 2, 3));
    for (int last = first.back(), cycle = 0; cycle < 50; cycle++) {
        int a = bag.PickNext();
        int b = bag.PickNext();
        // Each later cycle has two picks, and together with the one before them they must be all
        // three items.
        EXPECT_THAT((std::vector{last, a, b}), UnorderedElementsAre(1, 2, 3));
        last = b;
    }
    // Leaving out the last pick would empty a bag of one, so the refill takes all items again and
    // 7 comes twice.
    ShuffleBag<int> single({7});
    EXPECT_EQ(single.PickNext() + single.PickNext(), 14);
    EXPECT_THROW(ShuffleBag<int>({}).PickNext(), InvalidOperationError);
}

TEST(UtilityTests, RandomIndexesAreUsedUp) {
    Random random(5);
    OrderedSet<int> used{1};
    // With 1 used, only 0 and 2 are free; their sum is 2 in either order, so the draw doesn't
    // matter.
    EXPECT_EQ(RandomUtils::GetUniqueRandomIndex(random, 3, used) + RandomUtils::GetUniqueRandomIndex(random, 3, used),
              2);
    // All three are used up by now, so this 0 is the fallback and not a free index.
    EXPECT_EQ(RandomUtils::GetUniqueRandomIndex(random, 3, used), 0);
    std::vector<int> list{1, 2, 3, 4, 5, 6};
    RandomUtils::Shuffle(list, random);
    EXPECT_THAT(list, UnorderedElementsAre(1, 2, 3, 4, 5, 6));
    // Holds for this seed; a shuffle may also give back the order it was given.
    EXPECT_NE(list, (std::vector{1, 2, 3, 4, 5, 6}));
    EXPECT_THROW(RandomUtils::GetRandomItem(random, std::vector<int>()), std::out_of_range);
}

TEST(UtilityTests, OnlyShippedConfigurationsAreFound) {
    const TestFolder folder;
    Files::CreateFolder(folder.Path / "Streaming/Rooms");
    Files::Write(folder.Path / "Streaming/Rooms/one.json", "[1, 2]");
    Files::Write(folder.Path / "Streaming/empty.json", "");
    // Lies beside Streaming, not in it, so no path may reach it.
    Files::Write(folder.Path / "secret.json", "[3]");
    TestGame game;
    Assets::Open(folder.Path);
    auto load = [&](const std::string& path) {
        auto config = LocalConfigLoader::LoadConfigAsync<std::vector<int>>(path);
        game.StepFrame();
        return *config.State()->Value;
    };
    EXPECT_EQ(load("Rooms/one"), (std::vector{1, 2}));
    EXPECT_EQ(load("Rooms/one.prefab"), (std::vector{1, 2}));
    EXPECT_EQ(load("empty.json"), std::vector<int>());
    // Two ways up out of the folder, an absolute path, and a file that doesn't exist: each must
    // fail rather than give an empty list.
    for (const auto& path : {std::string("../secret"), std::string("Rooms/../../secret"),
                             (folder.Path / "secret.json").string(), std::string("Rooms/two")}) {
        auto config = LocalConfigLoader::LoadConfigAsync<std::vector<int>>(path);
        game.StepFrame();
        EXPECT_EQ(config.Status(), TaskStatus::Failed) << path;
    }
}

}  // namespace Kavo::Core
