#pragma once

#include "Base/Uri.h"

namespace Corbel::V6 {

using namespace Base;

// A server's address as it is configured: with http or https, or with a port that tells which. One that names its
// scheme comes back in lower case, path included. Throws an ArgumentError.
Uri ConvertToUri(const std::string& address);

// Each run of slashes becomes a single one.
std::string NormalizePath(std::string path);

}  // namespace Corbel::V6
