/*
 * Translates the server's path data into the module's own models. The room's settings become a
 * variant with its skin folder, and the round's characters become patterns, each a list of
 * segments that have to be connected together. The patterns don't keep the characters as such: a
 * character is only the cell from which segments start.
 */
#include "Kavo/Bingo/Modules/Plugins/Path/PathModels.h"

#include "Kavo/Bingo/Common/Combinations.h"

namespace Kavo::Bingo::Path {

CellSet PathConfigModel::Endpoints() const {
    CellSet endpoints;
    for (const auto& pattern : Patterns) {
        for (const auto& segment : pattern.Segments) {
            endpoints.Add(segment.From);
            endpoints.Add(segment.To);
        }
    }
    return endpoints;
}

PathInfoModel PathDataConverter::ToInfoModel(const Features::RoomProgression::PathDataModel& path) {
    static const std::map<PathDtoMechanicType, std::string> names{
        {PathDtoMechanicType::Column, "Path_column"},
        {PathDtoMechanicType::OneToOne, "Path_1To1"},
        {PathDtoMechanicType::OneToX, "Path_1ToX"},
        {PathDtoMechanicType::XToOne, "Path_XTo1"},
    };
    // A variant without an entry gets the default skin instead of an error.
    const auto name = names.find(path.MechanicType);
    return {path.MechanicType, name == names.end() ? "Default" : name->second};
}

// Whether all characters have the same targets, so that they win only together. Without targets they don't, because
// then any daub would win.
static bool HaveOneGoal(const std::vector<Round::PathCharacterDataModel>& characters) {
    // Compared as sets, so neither the order of the targets nor a repeated one makes a difference:
    // {22, 24} and {24, 22} are one goal.
    const auto targetsOf = [](const auto& character) {
        return std::set(character.Targets.begin(), character.Targets.end());
    };
    return characters.size() > 1 && !characters.front().Targets.empty() &&
           std::ranges::all_of(characters, [&](const auto& character) {
               return targetsOf(character) == targetsOf(characters.front());
           });
}

PathConfigModel PathDataConverter::ToModel(const Round::PathDataModel& path) {
    // Every cell is checked before the first pattern is made, so bad data never gives half a
    // config.
    for (const auto& character : path.Characters) {
        if (!CellSet::IsCell(character.Start) || !std::ranges::all_of(character.Targets, &CellSet::IsCell)) {
            throw ArgumentError("path", "A character walks outside the card.");
        }
    }
    PathConfigModel config;
    // One pattern holds the segments of all characters. The required target count plays no part
    // here, since each character has to reach each target.
    if (HaveOneGoal(path.Characters)) {
        auto& pattern = config.Patterns.emplace_back();
        for (const auto& character : path.Characters) {
            for (const int target : character.Targets) {
                pattern.Segments.push_back({character.Start, target});
            }
        }
        return config;
    }
    for (const auto& character : path.Characters) {
        // Each choice of the required number of targets is a bingo of its own: 2 of {22, 24, 20}
        // gives three patterns. With fewer targets than required there is no choice, and the
        // character adds no pattern.
        for (const auto& targets : Combinations(character.Targets, path.RequiredTargetCount)) {
            auto& pattern = config.Patterns.emplace_back();
            for (const int target : targets) {
                pattern.Segments.push_back({character.Start, target});
            }
        }
    }
    return config;
}

}  // namespace Kavo::Bingo::Path
