#pragma once

#include "Base/Http.h"

namespace Veltrano::Http {

using namespace Base;

// A reply with its whole body as text, whatever its status.
struct HttpResponse {
    int StatusCode = 0;
    HeaderMap Headers;
    std::string Content;

    bool IsSuccess() const { return StatusCode >= 200 && StatusCode < 300; }
};

// Sends requests for the game and its service libraries: a transport with decorators around it, each of which adds
// something to every call. Any thread calls it, and calls end on a worker. Any status is a response; where none came,
// the call fails with a NoResponseError.
class IHttpService {
public:
    virtual ~IHttpService() = default;
    virtual Task<HttpResponse> GetStringResponseAsync(HttpRequest request, CancellationToken token = {}) = 0;
    // The body is still to be read.
    virtual Task<Ref<HttpReply>> SendRequestAsync(HttpRequest request, CancellationToken token = {}) = 0;
    // Ends the calls in flight as cancelled; a decorator disposes what it wraps.
    virtual void Dispose() = 0;
};

// One of the two operations above, for decorators that do the same around both.
template <class TResponse>
using SendOperation = Task<TResponse> (IHttpService::*)(HttpRequest request, CancellationToken token);

inline int StatusCodeOf(const HttpResponse& response) {
    return response.StatusCode;
}
inline int StatusCodeOf(const Ref<HttpReply>& reply) {
    return reply->Status();
}

}  // namespace Veltrano::Http
