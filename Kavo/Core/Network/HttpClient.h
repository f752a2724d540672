#pragma once

#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Kavo/Core/Network/INetworkAvailability.h"
#include "Kavo/Core/Network/RequestOptions.h"
#include "Libraries/Veltrano.Http/IHttpService.h"

namespace Kavo::Core {

using Veltrano::Http::HttpResponse;
using Veltrano::Http::IHttpService;

// The total time of a call ran out.
class HttpRequestTimeoutException : public TimeoutError {
public:
    HttpRequestTimeoutException(TimeSpan timeout, int attemptsPerformed);
    const char* TypeName() const noexcept override { return "HttpRequestTimeoutException"; }

    const TimeSpan Timeout;
    const int AttemptsPerformed;
};

// Sends requests to the game's services in the name of the player, as soon as he is logged in. The wait for the login
// counts to the call's total time, and a login that has failed fails the call. Calls come back on the main thread. An
// answer of any status is returned, unless the options have the request sent again.
class IHttpClient {
public:
    virtual ~IHttpClient() = default;
    virtual Task<HttpResponse> GetStringResponseAsync(HttpRequest request, RequestOptions options,
                                                      CancellationToken token) = 0;
    // The body of the reply is still to be read.
    virtual Task<Ref<HttpReply>> SendRequestAsync(HttpRequest request, RequestOptions options,
                                                  CancellationToken token) = 0;
};

class HttpClient final : public Object, public IHttpClient {
public:
    // `service` adds the player's authorization to the requests.
    HttpClient(Ref<IHttpService> service, Ref<INetworkAvailability> network, Ref<ILoginStateProvider> login)
        : _service(std::move(service)), _network(std::move(network)), _login(std::move(login)) {}

    Task<HttpResponse> GetStringResponseAsync(HttpRequest request, RequestOptions options,
                                              CancellationToken token) override;
    Task<Ref<HttpReply>> SendRequestAsync(HttpRequest request, RequestOptions options,
                                          CancellationToken token) override;

private:
    template <class TResponse>
    Task<TResponse> SendAsync(Veltrano::Http::SendOperation<TResponse> send, HttpRequest request,
                              RequestOptions options, CancellationToken token);
    Task<> WaitBeforeRetryAsync(bool forNetwork, double seconds, CancellationToken token);

    const Ref<IHttpService> _service;
    const Ref<INetworkAvailability> _network;
    const Ref<ILoginStateProvider> _login;
};

}  // namespace Kavo::Core
