#pragma once

#include "Libraries/Annalo/LogConfig.h"

namespace Annalo {

// Part of each configuration that LogManager::Init installs from now on.
void AddCommonTarget(TargetConfig target);
void RemoveCommonTarget(const Ref<Target>& target);

}  // namespace Annalo
