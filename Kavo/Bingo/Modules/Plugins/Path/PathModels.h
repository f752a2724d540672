#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"
#include "Kavo/Bingo/Modules/Plugins/Path/CellSet.h"
#include "Kavo/Features/RoomProgression/Api/RoomModulesDataModel.h"

// Cards that are won by walking: characters stand on some cells and want to others, and walk where it is daubed.
namespace Kavo::Bingo::Path {

using Features::RoomProgression::PathDtoMechanicType;

// The room's variant.
struct PathInfoModel {
    PathDtoMechanicType MechanicType = PathDtoMechanicType::Column;
    // The folder of its looks.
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

// Those of a round, the same for each card. A pattern is known by its place in the list.
struct PathConfigModel {
    std::vector<PathModel> Patterns;

    // Where somebody starts or wants to: the others walk around it.
    CellSet Endpoints() const;
};

namespace PathDataConverter {

PathInfoModel ToInfoModel(const Features::RoomProgression::PathDataModel& path);
// Throws an ArgumentError for a cell that no card has.
PathConfigModel ToModel(const Round::PathDataModel& path);

}  // namespace PathDataConverter

}  // namespace Kavo::Bingo::Path
