#pragma once

#include "Engine/Preferences.h"

namespace Kavo::Core {

// Which of the game's environments developers have chosen. Both lie on the same server for now.
namespace ServerEnvironment {

inline constexpr auto PreferenceKey = "kavo.serverEnvironment";

inline bool IsProduction() {
    return Preferences::Current().Text(PreferenceKey) != "Preproduction";
}
inline void Select(const char* environment) {
    Preferences::Current().Set(PreferenceKey, environment);
    Preferences::Current().Save();
}
inline void SelectProduction() {
    Select("Production");
}
inline void SelectPreproduction() {
    Select("Preproduction");
}

}  // namespace ServerEnvironment

}  // namespace Kavo::Core
