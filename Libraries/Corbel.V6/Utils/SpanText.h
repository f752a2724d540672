#pragma once

#include <string>

#include "Base/Time.h"

namespace Corbel::V6 {

using namespace Base;

// As telemetry shows a duration: "00:03:00", with the fraction of a second if there is one.
std::string SpanText(TimeSpan span);

}  // namespace Corbel::V6
