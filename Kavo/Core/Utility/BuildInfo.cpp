/*
 * Reads the build's own data from a resource and joins its number to the app's version.
 */
#include "Kavo/Core/Utility/BuildInfo.h"

#include "Engine/Assets/Assets.h"
#include "Engine/Host/Device.h"

namespace Kavo::Core {

std::optional<BuildInfo> BuildInfo::Load() {
    if (!Assets::Contains("Resources/buildInfo")) {
        return std::nullopt;
    }
    auto info = *Resources::Load<BuildInfo>("buildInfo");
    // The resource can overwrite the default with an empty text, so it is put back here.
    if (info.Platform.empty()) {
        info.Platform = CurrentPlatform;
    }
    return info;
}

std::string BuildInfo::FullVersion() {
    const auto build = Load();
    // Without the resource, or with number 0, the version stands alone.
    return Device().Version() + (build && build->BuildNumber > 0 ? "." + Text::From(build->BuildNumber) : "");
}

}  // namespace Kavo::Core
