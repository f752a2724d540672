#pragma once

#include "Libraries/Veltrano.Http/IHttpService.h"

namespace Kavo::Core {

// Sets ServerTime by the dates of the answers, unless they come from a cache or from a gateway that reached no server.
class ServerTimeDecorator final : public Object, public Veltrano::Http::IHttpService {
public:
    ServerTimeDecorator(Ref<IHttpService> service, Ref<IClock> clock)
        : _service(std::move(service)), _clock(std::move(clock)) {}

    Task<Veltrano::Http::HttpResponse> GetStringResponseAsync(HttpRequest request, CancellationToken token) override;
    Task<Ref<HttpReply>> SendRequestAsync(HttpRequest request, CancellationToken token) override;
    void Dispose() override { _service->Dispose(); }

private:
    template <class TResponse>
    Task<TResponse> SendAsync(Veltrano::Http::SendOperation<TResponse> send, HttpRequest request,
                              CancellationToken token);

    const Ref<IHttpService> _service;
    const Ref<IClock> _clock;
};

}  // namespace Kavo::Core
