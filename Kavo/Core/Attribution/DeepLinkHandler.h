#pragma once

#include "Kavo/Core/Attribution/DeepLinkData.h"

namespace Kavo::Core {

class IDeepLinkHandler {
public:
    virtual ~IDeepLinkHandler() = default;
    // The deep_link_value of the links that it handles; case matters.
    virtual std::string Value() const = 0;
    virtual void Handle(const DeepLinkData& data) = 0;
};

// A handler whose links bring a TPayload.
template <class TPayload>
class DeepLinkHandler : public Object, public IDeepLinkHandler {
public:
    void Handle(const DeepLinkData& data) final {
        if (auto payload = Parse(data.DeepLinkSubValues)) {
            HandlePayload(std::move(*payload), data.IsDeferred);
        } else {
            ErrorHandler::Report(Errors::DeepLink::PayloadParseFailedWarning,
                                 "Failed to parse deep_link_sub1..10 for deep_link_value '" + Value() + "'");
        }
    }

protected:
    // Reads the payload from the link's values; empty if they make no sense.
    virtual std::optional<TPayload> Parse(const std::array<std::string, 10>& subValues) const = 0;
    virtual void HandlePayload(TPayload payload, bool isDeferred) = 0;
};

}  // namespace Kavo::Core
