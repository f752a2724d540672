#include "Libraries/UserService/AuthorizedHttpServiceDecorator.h"

namespace UserService {

template <class TResponse>
Task<TResponse> AuthorizedHttpServiceDecorator::SendAuthorizedAsync(SendOperation<TResponse> send, HttpRequest request,
                                                                    CancellationToken token) {
    // A caller who gives up or reaches his time limit stops waiting, but the renewal goes on for the others.
    const auto sessionToken = co_await Attached(_authorizationFacade->GetSessionTokenAsync(), token);
    request.Headers.Set("Authorization", "Bearer " + sessionToken);
    token.ThrowIfCancelled();
    auto response = co_await (_httpService.get()->*send)(request, token);
    if (StatusCodeOf(response) != 401) {
        co_return response;
    }
    response = {};
    // The token may have been renewed for another request already. Renewing it again could end the session that others
    // use now.
    auto renewed = co_await Attached(_authorizationFacade->GetSessionTokenAsync(), token);
    if (renewed == sessionToken) {
        renewed = co_await Attached(_authorizationFacade->RefreshSessionTokenAsync(), token);
    }
    request.Headers.Set("Authorization", "Bearer " + renewed);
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
