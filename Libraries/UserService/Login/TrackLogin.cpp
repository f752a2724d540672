/*
 * Sends one tracking report per call, put together from the device, the session, the client and
 * the clock. Client type and time are taken before the wait for the attribution id, the link after
 * it. A failure at any step ends the report and goes to the caller.
 */
#include "Libraries/UserService/Login/TrackLogin.h"

#include "Libraries/ClientLibraries.Common/TimeZone.h"

namespace UserService {

// An empty text becomes an absent value, so a blank link or id isn't reported as if there were
// one.
static std::optional<std::string> Present(std::string text) {
    return text.empty() ? std::nullopt : std::optional(std::move(text));
}

Task<> TrackLogin::TrackLoginAsync(CancellationToken token) {
    const auto device = co_await _devices->GetAuthenticationContextAsync();
    // Read before the wait, so a logout or another login during it doesn't change the report.
    auto clientType = _sessions->AuthorizationContext()->ClientType;
    auto time = ClientLibraries::Common::GetLocalTimeWithOffset(_clock->UtcNow());
    // Waits as long as the attribution service needs, because by then it knows who has invited the player.
    const auto attributionId = co_await Settled(Attached(_client->GetAppsflyerIdAsync(), token));
    // Settled has held back a failure until here, so the code goes on from the main thread in
    // either case. Value() throws it below.
    co_await MainThread();
    auto link = _client->Link();
    co_await _service->TrackLoginAsync(device->System, device->SystemId,
                                       {.idForAdvertiser = device->IdForAdvertiser,
                                        .link = Present(std::move(link.Url)),
                                        .linkType = Present(std::move(link.Type)),
                                        .clientType = std::move(clientType),
                                        .guid = device->Guid,
                                        .deviceManufacturerName = device->DeviceManufacturerName,
                                        .deviceModelName = device->DeviceModelName,
                                        .deviceName = device->DeviceName,
                                        .osVersion = device->OsVersion,
                                        .osName = device->OsName,
                                        .carrier = device->Carrier,
                                        .appsflyerId = Present(Outcome(attributionId).Value()),
                                        .ouid = device->OpenUdid,
                                        .clientTime = std::move(time),
                                        .wifi = device->Wifi},
                                       token);
}

}  // namespace UserService
