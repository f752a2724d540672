#pragma once

#include "Kavo/Features/RoomProgression/Api/RoomModulesDataModel.h"

// Which tutorials a room asks for. Modules that only want to know whether it does ask RoomModulesDataModel.
namespace Kavo::Features::Ftue {

// Null for one that the room doesn't have.
inline const RoomProgression::FtueTutorialDataModel* FindTutorial(const RoomProgression::RoomModulesDataModel& modules,
                                                                  RoomProgression::FtueDtoTutorial tutorial) {
    if (!modules.HasFtueTutorial(tutorial)) {
        return nullptr;
    }
    return &*std::ranges::find(modules.Ftue->Tutorials, tutorial, &RoomProgression::FtueTutorialDataModel::Type);
}

// What the room says of a tutorial, in that tutorial's own form. Empty when it says nothing.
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
