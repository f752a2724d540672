/*
 * Checks the rules of paths without a room or views, mainly by tables of cases: the ways over a
 * card, the patterns made from the round's data, the bingos of each variant and the moves of a
 * character. Cells are counted row by row, five to a row, so 0, 5, 10, 15 and 20 make the first
 * column.
 */
#include <gmock/gmock.h>

#include "Kavo/Bingo/Common/Combinations.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathBingoCalculator.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathCharacter.h"
#include "Kavo/Bingo/Modules/Plugins/Path/PathReachability.h"

namespace Kavo::Bingo::Path {

using testing::ElementsAre;
using testing::IsEmpty;
using enum PathDtoMechanicType;

// Collects a room's settings as the game would, because the provider has no variant before that.
static Ref<PathInfoProvider> InfoOf(PathDtoMechanicType mechanic) {
    auto info = Make<PathInfoProvider>();
    Room::RoomModulesDataModel room;
    room.Path = {.MechanicType = mechanic};
    info->Collect(room, Room::ModuleUpdateSource::CitySelect);
    return info;
}

// Goes through the converter, so that the tests use patterns as a real round makes them.
static PathConfigModel ConfigOf(int requiredTargetCount, std::vector<Round::PathCharacterDataModel> characters) {
    return PathDataConverter::ToModel({requiredTargetCount, std::move(characters)});
}

TEST(PathRulesTests, WaysLeadOverDaubedCells) {
    const struct {
        int From;
        int To;
        CellSet Daubed;
        CellSet Blocked;
        std::vector<int> Path;
        std::vector<int> Column;
    } cases[] = {
        {0, 2, {0, 1, 2}, {}, {0, 1, 2}, {}},
        {0, 2, {0, 1, 2}, {1}, {}, {}},
        {0, 1, {0, 1}, {0, 1}, {0, 1}, {}},
        {0, 6, {0, 1, 5, 6}, {}, {0, 5, 6}, {}},
        {10, 0, {0, 5, 10}, {}, {10, 5, 0}, {10, 5, 0}},
        {10, 0, {0, 10}, {}, {}, {}},
        {10, 0, {0, 5, 10}, {5}, {}, {}},
        // No way leads from the end of a row to the start of the next one.
        {4, 5, {4, 5}, {}, {}, {}},
        {7, 7, {7}, {}, {7}, {7}},
        {7, 7, {}, {}, {}, {}},
    };
    // Each case is searched both freely and along the column. CanReach has to agree with FindPath,
    // since the two search in different manners and could drift apart.
    for (const auto& [from, to, daubed, blocked, path, column] : cases) {
        SCOPED_TRACE(Text::Format("{0} to {1}", from, to));
        EXPECT_EQ(PathReachability::FindPath(from, to, daubed, blocked), path);
        EXPECT_EQ(PathReachability::CanReach(from, to, daubed, blocked), !path.empty());
        EXPECT_EQ(PathColumnReachability::FindPath(from, to, daubed, blocked), column);
    }
}

TEST(PathRulesTests, TheRoundsCharactersMakePatterns) {
    EXPECT_THAT(Combinations<int>({5, 9, 20}, 2),
                ElementsAre(std::vector{5, 9}, std::vector{5, 20}, std::vector{9, 20}));
    EXPECT_THAT(Combinations<int>({5}, 2), IsEmpty());

    // Characters with different targets win each for itself.
    EXPECT_THAT(
        ConfigOf(2, {{7, {22, 24, 20}}, {8, {1}}}).Patterns,
        ElementsAre(PathModel{{{7, 22}, {7, 24}}}, PathModel{{{7, 22}, {7, 20}}}, PathModel{{{7, 24}, {7, 20}}}));
    // Characters with the same targets win only together.
    EXPECT_THAT(ConfigOf(1, {{0, {22, 24}}, {4, {24, 22}}}).Patterns,
                ElementsAre(PathModel{{{0, 22}, {0, 24}, {4, 24}, {4, 22}}}));
    // The cells of a card run from 0 to 24, so 25 and -1 are the nearest ones outside.
    EXPECT_THROW(ConfigOf(1, {{0, {25}}}), ArgumentError);
    EXPECT_THROW(ConfigOf(1, {{-1, {2}}}), ArgumentError);

    // Leads back from patterns to characters: the three pairs of targets become one character with
    // three targets, of which it needs two.
    EXPECT_THAT(ResolveCharacters(ConfigOf(2, {{7, {22, 24, 20}}})),
                ElementsAre(PathCharacterConfig{7, {22, 24, 20}, 2}));
}

// Each complete case has a single pattern and daubs just the cells that belong to it. That's why
// the cells of pattern 0 have to equal all daubed ones, and why no cell may be left that is one to
// go.
TEST(PathRulesTests, EachVariantHasItsBingos) {
    const struct {
        PathDtoMechanicType Mechanic;
        PathConfigModel Config;
        CellSet Daubed;
        bool IsComplete;
    } cases[] = {
        {OneToOne, ConfigOf(1, {{0, {2}}}), {0, 1, 2}, true},
        // Another character starts on the way, and blocks it.
        {OneToOne, ConfigOf(1, {{0, {2}}, {1, {21}}}), {0, 1, 2}, false},
        {OneToX, ConfigOf(2, {{0, {1, 2}}}), {0, 1, 2}, true},
        {Column, ConfigOf(1, {{20, {0}}}), {0, 5, 10, 15, 20}, true},
        {Column, ConfigOf(1, {{20, {0}}, {10, {11}}}), {0, 5, 10, 15, 20}, false},
        {XToOne, ConfigOf(1, {{0, {2}}, {4, {2}}}), {0, 1, 2, 3}, false},
        {XToOne, ConfigOf(1, {{0, {2}}, {4, {2}}}), {0, 1, 2, 3, 4}, true},
    };
    for (const auto& [mechanic, config, daubed, isComplete] : cases) {
        const PathBingoCalculator calculator(InfoOf(mechanic));
        EXPECT_EQ(!calculator.GetCompletedPatternIndexes(config, daubed).empty(), isComplete);
        if (isComplete) {
            EXPECT_EQ(calculator.GetCells(config, 0, daubed), daubed);
            EXPECT_THAT(calculator.GetOneToGoBingoCounts(config, daubed), IsEmpty());
        }
    }
    const PathBingoCalculator calculator(InfoOf(OneToOne));
    // Only cell 1 is missing between 0 and 2, so daubing it would give one bingo.
    EXPECT_EQ(calculator.GetOneToGoBingoCounts(ConfigOf(1, {{0, {2}}}), {0, 2}), (OrderedMap<int, int>{{1, 1}}));
}

// A character may stop short of its target, but moves only if that brings it nearer. From 2
// towards 12 it is two steps away, and three from the daubed cells 1 and 3, so it stays. With the
// targets 1 and 2 both blocked, it ends on 1 and doesn't pass through it.
TEST(PathRulesTests, CharactersGetAsNearAsTheyCan) {
    const struct {
        const char* What;
        int Current;
        std::vector<int> Targets;
        CellSet Daubed;
        CellSet Blocked;
        std::vector<int> Path;
    } cases[] = {
        {"to the target", 0, {3}, {0, 1, 2, 3, 4}, {}, {0, 1, 2, 3}},
        {"short of it", 0, {4}, {0, 1, 2, 4}, {}, {0, 1, 2}},
        {"not from an open cell", 0, {2}, {1, 2}, {}, {}},
        {"not sideways", 2, {12}, {1, 2, 3}, {}, {}},
        {"around others", 0, {2}, {0, 1, 2, 5, 6, 7}, {1}, {0, 5, 6, 7, 2}},
        {"not through a target", 0, {1, 2}, {0, 1, 2}, {1, 2}, {0, 1}},
        {"nowhere", 0, {}, {0, 1, 2}, {}, {}},
    };
    for (const auto& [what, current, targets, daubed, blocked, path] : cases) {
        EXPECT_EQ(FindMovement(current, targets, daubed, blocked), path) << what;
    }
}

}  // namespace Kavo::Bingo::Path
