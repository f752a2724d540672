#pragma once

#include "Libraries/UserService/API/InstallationTrackingServiceApi.h"
#include "Libraries/UserService/AuthenticationContext.h"
#include "Libraries/UserService/IClientInfo.h"
#include "Libraries/UserService/Login/LoginTracking.h"

namespace UserService {

// Reports the current session with the device's facts and the link by which the player came to the game.
class TrackLogin final : public Object, public ITrackLoginStrategy {
public:
    TrackLogin(Ref<InstallationTrackingServiceApi> service, Ref<IAuthorizationContextProvider> sessions,
               Ref<AuthenticationContextProvider> devices, Ref<IClientInfo> client, Ref<IClock> clock)
        : _service(std::move(service)),
          _sessions(std::move(sessions)),
          _devices(std::move(devices)),
          _client(std::move(client)),
          _clock(std::move(clock)) {}

    Task<> TrackLoginAsync(CancellationToken token) override;

private:
    Ref<InstallationTrackingServiceApi> _service;
    Ref<IAuthorizationContextProvider> _sessions;
    Ref<AuthenticationContextProvider> _devices;
    Ref<IClientInfo> _client;
    Ref<IClock> _clock;
};

}  // namespace UserService
