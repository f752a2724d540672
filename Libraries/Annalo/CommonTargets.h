#pragma once

#include "Libraries/Annalo/LogConfig.h"

namespace Annalo {

// Adds a target to every configuration that LogManager::Init installs from now on.
void AddCommonTarget(TargetConfig target);
void RemoveCommonTarget(const Ref<Target>& target);

}  // namespace Annalo
