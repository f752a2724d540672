#include "Kavo/Core/Utility/BuildInfo.h"

#include "Engine/Assets/Assets.h"

namespace Kavo::Core {

std::optional<BuildInfo> BuildInfo::Load() {
    if (!Assets::Contains("Resources/buildInfo")) {
        return std::nullopt;
    }
    auto info = *Resources::Load<BuildInfo>("buildInfo");
    if (info.Platform.empty()) {
        info.Platform = CurrentPlatform;
    }
    return info;
}

}  // namespace Kavo::Core
