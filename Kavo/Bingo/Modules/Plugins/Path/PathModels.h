#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"
#include "Kavo/Bingo/Modules/Plugins/Path/CellSet.h"
#include "Kavo/Features/RoomProgression/Api/RoomModulesDataModel.h"

// Cards that are won by paths instead of rows: characters start on some cells, and walk over daubed cells to others,
// their targets.
namespace Kavo::Bingo::Path {

using Features::RoomProgression::PathDtoMechanicType;

// The room's variant.
struct PathInfoModel {
    PathDtoMechanicType MechanicType = PathDtoMechanicType::Column;
    // The name of the folder with the variant's skin.
    std::string MechanicsName = "Default";
};

struct PathSegmentModel {
    int From = 0;
    int To = 0;
    bool operator==(const PathSegmentModel&) const = default;
};

// Completed when all its segments are connected.
struct PathModel {
    std::vector<PathSegmentModel> Segments;
    bool operator==(const PathModel&) const = default;
};

// The patterns of a round, the same for each card. Others refer to a pattern by its index in the list.
struct PathConfigModel {
    std::vector<PathModel> Patterns;

    // Returns all cells where a character starts or has a target. In most variants the other characters walk around
    // them.
    CellSet Endpoints() const;
};

namespace PathDataConverter {

PathInfoModel ToInfoModel(const Features::RoomProgression::PathDataModel& path);
// Throws an ArgumentError for a cell that no card has.
PathConfigModel ToModel(const Round::PathDataModel& path);

}  // namespace PathDataConverter

}  // namespace Kavo::Bingo::Path
