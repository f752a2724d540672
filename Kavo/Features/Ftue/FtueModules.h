#pragma once

#include "Kavo/Features/RoomProgression/Api/RoomModulesDataModel.h"

// Finds the tutorials that a room asks for. Modules that only need to know whether there is one use
// RoomModulesDataModel::HasFtueTutorial().
namespace Kavo::Features::Ftue {

// Null if the room doesn't have this tutorial.
inline const RoomProgression::FtueTutorialDataModel* FindTutorial(const RoomProgression::RoomModulesDataModel& modules,
                                                                  RoomProgression::FtueDtoTutorial tutorial) {
    if (!modules.HasFtueTutorial(tutorial)) {
        return nullptr;
    }
    return &*std::ranges::find(modules.Ftue->Tutorials, tutorial, &RoomProgression::FtueTutorialDataModel::Type);
}

// The room's details for a tutorial, read as that tutorial's own type; empty if there are none.
template <class T>
std::optional<T> DetailsOf(const RoomProgression::FtueTutorialDataModel& tutorial) {
    return tutorial.Details ? std::optional(Json::FromValue<T>(*tutorial.Details)) : std::nullopt;
}

inline RoomProgression::FtueDataModel CreateFtue(const std::vector<RoomProgression::FtueDtoTutorial>& tutorials) {
    RoomProgression::FtueDataModel ftue;
    for (const auto tutorial : tutorials) {
        ftue.Tutorials.push_back({.Type = tutorial});
    }
    return ftue;
}

}  // namespace Kavo::Features::Ftue
