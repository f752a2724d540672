#pragma once

#include "Base/Http.h"

namespace Veltrano::Http {

using namespace Base;

// A response with its whole body as text.
struct HttpResponse {
    int StatusCode = 0;
    HeaderMap Headers;
    std::string Content;

    bool IsSuccess() const { return StatusCode >= 200 && StatusCode < 300; }
};

// Sends requests for the game and its service libraries. It is a transport with decorators around it, each of which
// adds something to every call. Any thread may call it, and calls end on a worker. A response of any status is a
// success; without a response, the call fails with a NoResponseError.
class IHttpService {
public:
    virtual ~IHttpService() = default;
    virtual Task<HttpResponse> GetStringResponseAsync(HttpRequest request, CancellationToken token = {}) = 0;
    // Returns when the headers have arrived. The caller then reads the body.
    virtual Task<Ref<HttpReply>> SendRequestAsync(HttpRequest request, CancellationToken token = {}) = 0;
    // Cancels all calls. A decorator also disposes the service that it wraps.
    virtual void Dispose() = 0;
};

// GetStringResponseAsync or SendRequestAsync, for decorators that treat both alike.
template <class TResponse>
using SendOperation = Task<TResponse> (IHttpService::*)(HttpRequest request, CancellationToken token);

inline int StatusCodeOf(const HttpResponse& response) {
    return response.StatusCode;
}
inline int StatusCodeOf(const Ref<HttpReply>& reply) {
    return reply->Status();
}

}  // namespace Veltrano::Http
