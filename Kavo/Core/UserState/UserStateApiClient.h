/*
 * Carries the exchange of the player's state to the back end: one POST with a SyncRequest as its
 * body, answered by a SyncResponse. Callers hold the interface only, and ApiClientBase gets the
 * HTTP client, the server's configuration and the name of the service.
 */
#pragma once

#include "Kavo/Core/Network/ApiClientBase.h"
#include "Kavo/Core/UserState/UserStateModels.h"

namespace Kavo::Core {

class IUserStateApiClient {
public:
    virtual ~IUserStateApiClient() = default;
    virtual Task<UserState::SyncResponse> SyncStateAsync(UserState::SyncRequest body, CancellationToken token) = 0;
};

class UserStateApiClient final : public ApiClientBase, public IUserStateApiClient {
public:
    UserStateApiClient(Ref<IHttpClient> http, const Ref<IServerConfig>& server)
        : ApiClientBase(std::move(http), server, "kavo-user-state") {}

    Task<UserState::SyncResponse> SyncStateAsync(UserState::SyncRequest body, CancellationToken token) override {
        return PostAsync<UserState::SyncResponse>("/public/user-state/v1/sync", std::move(body), std::move(token));
    }
};

}  // namespace Kavo::Core
