#pragma once

#include "Base/Collections.h"

namespace Base {

// The files of a ZIP archive by their names, in order. Throws for one that is damaged.
OrderedMap<std::string, std::string> Unzip(std::string_view archive);

}  // namespace Base
