#pragma once

#include "Engine/Preferences.h"

namespace Kavo::Core {

// Which environment developers have chosen, production or preproduction. For now, one server stands for the two.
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
