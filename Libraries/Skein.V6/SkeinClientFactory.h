#pragma once

#include "Libraries/Corbel.V6/Clients/ClientKit.h"
#include "Libraries/Skein.V6/SkeinClient.h"

namespace Skein::V6 {

using SkeinSubscriptions = SubscriptionRegistry<SkeinMessage>;

class SkeinClientFactory : public Object {
public:
    explicit SkeinClientFactory(ClientHost host) : _kit(Make<ClientKit>(std::move(host))) {}

    // Returns a client that isn't started yet. It passes messages to the subscriptions, which may be added at any time
    // and stay when the client is gone.
    Ref<SkeinClient> Create(const SkeinClientSettings& settings, SkeinStartOptions options,
                            Ref<SkeinSubscriptions> subscriptions);

private:
    const Ref<ClientKit> _kit;
};

}  // namespace Skein::V6
