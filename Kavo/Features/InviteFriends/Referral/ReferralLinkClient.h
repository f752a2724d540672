/*
 * Sends a link's reference to the server as JSON, behind an interface that keeps the HTTP details
 * from its users.
 */
#pragma once

#include "Kavo/Core/Network/ApiClientBase.h"

namespace Kavo::Features::InviteFriends {

class IReferralLinkClient {
public:
    virtual ~IReferralLinkClient() = default;
    // Tells the server that the player came by this link.
    virtual Task<> ConfirmAsync(std::string reference, CancellationToken token) = 0;
};

class ReferralLinkClient final : public ApiClientBase, public IReferralLinkClient {
public:
    ReferralLinkClient(Ref<IHttpClient> http, const Ref<IServerConfig>& server)
        : ApiClientBase(std::move(http), server, "link-tracker") {}

    Task<> ConfirmAsync(std::string reference, CancellationToken token) override {
        const OrderedMap<std::string, std::string> body{{"reference", std::move(reference)}};
        // For "ann" the body is {"reference":"ann"}. Failures aren't caught here:
        // ReferralConfirmService needs the exception's status to choose between dropping and
        // keeping the reference.
        co_await SendAsync("POST", "/public/api/v1/links/confirm", Json::Write(body), std::move(token));
    }
};

}  // namespace Kavo::Features::InviteFriends
