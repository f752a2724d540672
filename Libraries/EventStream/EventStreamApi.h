#pragma once

#include "Libraries/EventStream/EventStreamConfig.h"
#include "Libraries/Halcy.Api/ApiServiceBase.h"

namespace EventStream {

// One door of the collecting service.
class EventStreamApi final : public Halcy::Api::ApiServiceBase {
public:
    EventStreamApi(const std::string& baseUrl, std::string path, Ref<IHttpService> httpService, std::string idHeader)
        : ApiServiceBase(baseUrl, std::move(httpService)), _path(std::move(path)), _idHeader(std::move(idHeader)) {}

    // Only 200 counts as delivered. The service takes one request id once, so a batch keeps its own.
    Task<> SendFileAsync(std::string events, Guid requestId, CancellationToken token) const;

private:
    const std::string _path;
    const std::string _idHeader;
};

// Sends a player's events with his session, those of nobody without.
class HttpEventSender final : public Object, public IHalcyEventSender {
public:
    // Throws an ArgumentError without an address.
    explicit HttpEventSender(const EventStreamConfig& config);
    Task<> SendAsync(JsonLineEventsBatch batch, bool isAuthorized, CancellationToken token) override;

private:
    const Ref<EventStreamApi> _authenticated;
    const Ref<EventStreamApi> _nonAuthenticated;
};

}  // namespace EventStream
