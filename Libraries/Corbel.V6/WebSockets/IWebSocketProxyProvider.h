#pragma once

#include "Base/Uri.h"

namespace Corbel::V6 {

using namespace Base;

// Tells through which proxy a connection goes.
class IWebSocketProxyProvider {
public:
    virtual ~IWebSocketProxyProvider() = default;
    // Returns nothing for a direct connection.
    virtual std::optional<Uri> GetProxy(const Uri& target) = 0;
};

class NullWebSocketProxyProvider : public IWebSocketProxyProvider {
public:
    std::optional<Uri> GetProxy(const Uri&) override { return std::nullopt; }
};

}  // namespace Corbel::V6
