#pragma once

#include "Libraries/UserService/IAuthorizationFacade.h"
#include "Libraries/Veltrano.Http/IHttpService.h"

namespace UserService {

using namespace Veltrano::Http;

// Sends each request with the session's token. If the server refuses the token, it is renewed and the request is sent
// once more. The second response counts, whatever it is.
class AuthorizedHttpServiceDecorator final : public Object, public IHttpService {
public:
    AuthorizedHttpServiceDecorator(Ref<IHttpService> httpService, Ref<IAuthorizationFacade> authorizationFacade)
        : _httpService(std::move(httpService)), _authorizationFacade(std::move(authorizationFacade)) {}

    Task<HttpResponse> GetStringResponseAsync(HttpRequest request, CancellationToken token = {}) override;
    Task<Ref<HttpReply>> SendRequestAsync(HttpRequest request, CancellationToken token = {}) override;
    void Dispose() override { _httpService->Dispose(); }

private:
    template <class TResponse>
    Task<TResponse> SendAuthorizedAsync(SendOperation<TResponse> send, HttpRequest request, CancellationToken token);

    Ref<IHttpService> _httpService;
    Ref<IAuthorizationFacade> _authorizationFacade;
};

}  // namespace UserService
