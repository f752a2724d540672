/*
 * Sends one request for the player as often as its options allow, within one time budget. Both
 * public methods hand their service call to the SendAsync template, which waits for the login,
 * sends, and then returns the answer, passes on the error, or waits and goes round again. The
 * budget is a cancellation source linked to the caller's token. It runs through login, attempts
 * and waits alike, so whichever is under way when the time runs out ends the call.
 */
#include "Kavo/Core/Network/HttpClient.h"

#include "Kavo/Core/Analytics/TechAnalyticsReporters.h"

namespace Kavo::Core {

using Veltrano::Http::SendOperation;
using Veltrano::Http::StatusCodeOf;

namespace {

// Leaves out the query, because secrets can stand there.
std::string Describe(const HttpRequest& request) {
    // Without a "?" find returns npos, and substr then takes the whole address.
    return request.Method + " " + request.Url.substr(0, request.Url.find('?'));
}

// The attempt is counted from 0 here and from 1 in the log, so the first failure reads "(attempt
// 1)".
void ReportRetry(Error error, const HttpRequest& request, const std::string& reason, int attempt) {
    ErrorHandler::Report(error,
                         Text::Format("Retrying {0} after {1} (attempt {2})", Describe(request), reason, attempt + 1));
}

}  // namespace

HttpRequestTimeoutException::HttpRequestTimeoutException(TimeSpan timeout, int attemptsPerformed)
    : TimeoutError(
          Text::Format("HTTP request timed out after {0}s ({1} attempt(s)).", ToSeconds(timeout), attemptsPerformed)),
      Timeout(timeout),
      AttemptsPerformed(attemptsPerformed) {}

Task<HttpResponse> HttpClient::GetStringResponseAsync(HttpRequest request, RequestOptions options,
                                                      CancellationToken token) {
    return SendAsync(&IHttpService::GetStringResponseAsync, std::move(request), std::move(options), std::move(token));
}

Task<Ref<HttpReply>> HttpClient::SendRequestAsync(HttpRequest request, RequestOptions options,
                                                  CancellationToken token) {
    return SendAsync(&IHttpService::SendRequestAsync, std::move(request), std::move(options), std::move(token));
}

template <class TResponse>
Task<TResponse> HttpClient::SendAsync(SendOperation<TResponse> send, HttpRequest request, RequestOptions options,
                                      CancellationToken token) {
    // Everything awaited below gets the budget's token, so a cancellation can come from the caller
    // or from the time limit, and throwIfOver has to tell them apart.
    CancellationSource budget(token);
    if (options.TotalTimeout > TimeSpan::zero()) {
        budget.CancelAfter(options.TotalTimeout, Time::Real);
    }
    if (options.AttemptTimeout > TimeSpan::zero()) {
        request.TimeLimit = options.AttemptTimeout;
    }
    const auto& retry = options.Retry;
    int attemptsBegun = 0;
    // The caller's token is asked first: if he has cancelled, the call ends as cancelled even when
    // the time has run out as well. Other errors fall through to the code after the call.
    auto throwIfOver = [&](const std::exception_ptr& error) {
        if (IsCancellation(error)) {
            token.ThrowIfCancelled();
            if (budget.IsCancelled()) {
                throw HttpRequestTimeoutException(options.TotalTimeout, attemptsBegun);
            }
        }
    };
    bool hasLostSession = false;
    for (int attempt = 0;;) {
        // Asked before each attempt, because the session can get lost between two of them.
        auto login = co_await Settled(_login->EnsureLoginAsync(budget.Token()));
        throwIfOver(login.Error());
        if (const auto status = login.Value(); status.IsFailed()) {
            std::rethrow_exception(status.Exception);
        }
        attemptsBegun++;
        // The request is passed without a move, since the next attempt needs it again.
        auto sent = co_await Settled((_service.get()->*send)(request, budget.Token()));
        co_await MainThread();
        if (sent.IsCompleted()) {
            auto response = sent.Value();
            const auto status = StatusCodeOf(response);
            // The first attempt is number 0, so MaxRetries = 3 allows four requests.
            if (attempt >= retry.MaxRetries || !retry.IsRetryableStatus(status)) {
                co_return response;
            }
            ReportRetry(Errors::Infrastructure::Http::RetryAfterStatusWarning, request,
                        "status " + std::to_string(status), attempt);
        } else {
            throwIfOver(sent.Error());
            // If the session turned out to be lost, the player is being logged in again, and this doesn't count as an
            // attempt. A request without an answer does count, because the server may have done what it asks for.
            if (!_login->IsLoggedIn() && !As<NoResponseError>(sent.Error()) && !std::exchange(hasLostSession, true)) {
                continue;
            }
            if (attempt >= retry.MaxRetries || !retry.IsRetryableError(sent.Error())) {
                sent.Rethrow();
            }
            ReportRetry(Errors::Infrastructure::Http::RetryAfterExceptionWarning, request, ErrorTypeOf(sent.Error()),
                        attempt);
        }
        // The wait doubles each time: with a base of 0.5 s it is 0.5, 1 and 2 s for attempts 0, 1
        // and 2.
        const auto waited = co_await Settled(
            WaitBeforeRetryAsync(options.WaitForNetwork, std::ldexp(retry.BaseDelaySeconds, attempt), budget.Token()));
        if (!waited.IsCompleted()) {
            throwIfOver(waited.Error());
            waited.Rethrow();
        }
        attempt++;
    }
}

Task<> HttpClient::WaitBeforeRetryAsync(bool forNetwork, double seconds, CancellationToken token) {
    if (forNetwork && !_network->IsAvailable()) {
        // Changed can also be raised with false, so the wait goes on until it brings true. The
        // delay below then still runs in full.
        co_await WaitForNext(_network->Changed(), [](const bool& isAvailable) { return isAvailable; }, token);
    }
    co_await Delay(std::max(0.0, seconds), token);
}

}  // namespace Kavo::Core
