#pragma once

#include "Libraries/EventStream/EventStreamConfig.h"
#include "Libraries/Halcy.Api/ApiServiceBase.h"

namespace EventStream {

// Sends batches to one address of the collecting service: the one for players or the one for events without a user.
class EventStreamApi final : public Halcy::Api::ApiServiceBase {
public:
    EventStreamApi(const std::string& baseUrl, std::string path, Ref<IHttpService> httpService, std::string idHeader)
        : ApiServiceBase(baseUrl, std::move(httpService)), _path(std::move(path)), _idHeader(std::move(idHeader)) {}

    // Fails for any status but 200. The service ignores a request id that it has seen, so a batch is always sent with
    // its own.
    Task<> SendFileAsync(std::string events, Guid requestId, CancellationToken token) const;

private:
    const std::string _path;
    const std::string _idHeader;
};

// Uploads a player's batches with his session, and batches without a user without one.
class HttpEventSender final : public Object, public IHalcyEventSender {
public:
    // Throws an ArgumentError if the configuration has no address.
    explicit HttpEventSender(const EventStreamConfig& config);
    Task<> SendAsync(JsonLineEventsBatch batch, bool isAuthorized, CancellationToken token) override;

private:
    const Ref<EventStreamApi> _authenticated;
    const Ref<EventStreamApi> _nonAuthenticated;
};

}  // namespace EventStream
