#pragma once

#include "Base/Uri.h"

namespace Corbel::V6 {

using namespace Base;

// Reads a server's address as it is configured: with http or https, or with port 80 or 443, which tells the scheme. An
// address that names its scheme is returned in lower case, path included. Throws an ArgumentError if the address is
// invalid.
Uri ConvertToUri(const std::string& address);

// Each run of slashes becomes a single one.
std::string NormalizePath(std::string path);

}  // namespace Corbel::V6
