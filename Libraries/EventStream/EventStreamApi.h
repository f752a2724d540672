#pragma once

#include "Base/Guid.h"
#include "Libraries/Halcy.Api/ApiServiceBase.h"

namespace EventStream {

using namespace Base;

// One door of the collecting service.
class EventStreamApi final : public Halcy::Api::ApiServiceBase {
public:
    EventStreamApi(const std::string& baseUrl, std::string path, Ref<Veltrano::Http::IHttpService> httpService)
        : ApiServiceBase(baseUrl, std::move(httpService)), _path(std::move(path)) {}

    // Only 200 counts as delivered. The service takes one request id once, so a batch keeps its own.
    Task<> SendFileAsync(std::string events, Guid requestId, CancellationToken token) const;

private:
    const std::string _path;
};

}  // namespace EventStream
