#include "Libraries/UserService/AuthorizedHttpServiceDecorator.h"

namespace UserService {

template <class TResponse>
Task<TResponse> AuthorizedHttpServiceDecorator::SendAuthorizedAsync(SendOperation<TResponse> send, HttpRequest request,
                                                                    CancellationToken token) {
    request.Headers.Set("Authorization", "Bearer " + co_await _authorizationFacade->GetSessionTokenAsync());
    token.ThrowIfCancelled();
    auto response = co_await (_httpService.get()->*send)(request, token);
    if (StatusCodeOf(response) != 401) {
        co_return response;
    }
    response = {};
    request.Headers.Set("Authorization", "Bearer " + co_await _authorizationFacade->RefreshSessionTokenAsync());
    token.ThrowIfCancelled();
    co_return co_await (_httpService.get()->*send)(std::move(request), std::move(token));
}

Task<HttpResponse> AuthorizedHttpServiceDecorator::GetStringResponseAsync(HttpRequest request,
                                                                          CancellationToken token) {
    return SendAuthorizedAsync(&IHttpService::GetStringResponseAsync, std::move(request), std::move(token));
}

Task<Ref<HttpReply>> AuthorizedHttpServiceDecorator::SendRequestAsync(HttpRequest request, CancellationToken token) {
    return SendAuthorizedAsync(&IHttpService::SendRequestAsync, std::move(request), std::move(token));
}

}  // namespace UserService
