#pragma once

#include "Libraries/Corbel.V6/Clients/ClientKit.h"
#include "Libraries/Messaging.V6/MessagingClient.h"

namespace Messaging::V6 {

class MessagingClientFactory : public Object {
public:
    // The authorized service is used to ask for a server.
    MessagingClientFactory(ClientHost host, Ref<Veltrano::Http::IHttpService> authorizedHttp,
                           GetMatchingParameters getMatchingParameters)
        : _kit(Make<ClientKit>(std::move(host))),
          _authorizedHttp(std::move(authorizedHttp)),
          _getMatchingParameters(std::move(getMatchingParameters)) {}

    // Returns a client that isn't started yet. It passes messages to the subscriptions, which may be added at any time.
    Ref<MessagingClient> Create(const MessagingClientSettings& settings, Ref<MessagingSubscriptions> subscriptions);

private:
    const Ref<ClientKit> _kit;
    const Ref<Veltrano::Http::IHttpService> _authorizedHttp;
    const GetMatchingParameters _getMatchingParameters;
};

}  // namespace Messaging::V6
