/*
 * Sends HTTP requests with an optional time limit and repeats, and turns failures into errors
 * derived from CorbelHttpException. Both public calls go through Repeat(), which runs Try() for
 * each attempt; Try() sets the limit, and SendOnce() sends, checks the status and reads the body.
 * The calls differ in the body reader they hand down: one reads to the end and checks, the other
 * may stop once the body is whole and the server falls silent.
 */
#include "Libraries/Corbel.V6/Http/CorbelHttpClient.h"

namespace Corbel::V6 {

// Reads a header of the form "message=…;errorCode=…". Returns nothing if it has any other form.
static std::optional<CorbelIncident> ReadIncident(const HeaderMap& headers) {
    auto text = headers.Get("corbel-engine-incident");
    if (!text) {
        return std::nullopt;
    }
    std::map<std::string, std::string> values;
    for (std::string_view rest = *text;;) {
        auto end = rest.find(';');
        auto part = rest.substr(0, end);
        auto equals = part.find('=');
        // A trailing ';' leaves an empty last part without '=', so "message=a;errorCode=7;" is
        // refused too.
        if (equals == part.npos) {
            return std::nullopt;
        }
        auto value = part.substr(equals + 1);
        // A second '=' cuts the value: "message=a=b;errorCode=7" gives the message "a" and the
        // code "7". A key that comes twice spoils the whole header.
        if (!values.emplace(part.substr(0, equals), value.substr(0, value.find('='))).second) {
            return std::nullopt;
        }
        if (end == rest.npos) {
            break;
        }
        rest.remove_prefix(end + 1);
    }
    auto message = values.find("message");
    auto code = values.find("errorCode");
    if (message == values.end() || code == values.end()) {
        return std::nullopt;
    }
    return CorbelIncident{message->second, code->second};
}

Task<CorbelHttpResponse<>> CorbelHttpClient::SendAsync(HttpRequest request, CheckBody check, CancellationToken token) {
    return Repeat(
        std::move(request),
        [this, check = std::move(check)](Ref<HttpReply> reply, CancellationToken reading) {
            return ReadAndCheck(std::move(reply), check, std::move(reading));
        },
        std::move(token));
}

Task<std::string> CorbelHttpClient::ReadAndCheck(Ref<HttpReply> reply, CheckBody check, CancellationToken token) {
    auto body = co_await reply->ReadBytes(std::move(token));
    if (check) {
        check(body);
    }
    co_return body;
}

Task<CorbelHttpResponse<>> CorbelHttpClient::SendBufferAsync(HttpRequest request, IsWhole isWhole,
                                                             CancellationToken token) {
    return Repeat(
        std::move(request),
        [this, isWhole = std::move(isWhole)](Ref<HttpReply> reply, CancellationToken reading) {
            return ReadUntilSilent(std::move(reply), isWhole, std::move(reading));
        },
        std::move(token));
}

Task<std::string> CorbelHttpClient::ReadUntilSilent(Ref<HttpReply> reply, IsWhole isWhole, CancellationToken token) {
    constexpr auto silence = std::chrono::milliseconds(50);
    if (reply->Headers().Has("Content-Length")) {
        co_return co_await reply->ReadBytes(std::move(token));
    }
    std::string body;
    while (true) {
        CancellationSource reading(token);
        // The silence counts only once something has come: LongPollingFrame::IsWhole() accepts an
        // empty text, so without the first test such a poll could end after 50 ms with nothing.
        if (!body.empty() && isWhole(body)) {
            reading.CancelAfter(silence, *_delays);
        }
        auto piece = co_await Quietly(reply->ReadSome(reading.Token()));
        // The caller's cancellation ends the read as well. It must be told from silence here, or a
        // body cut short would be returned as a result.
        token.ThrowIfCancelled();
        if (!piece || piece->empty()) {
            co_return body;
        }
        body += *piece;
    }
}

Task<CorbelHttpResponse<>> CorbelHttpClient::Repeat(HttpRequest request, ReadBody read, CancellationToken token) {
    std::vector<std::exception_ptr> errors;
    while (true) {
        if (!errors.empty()) {
            // A cancelled wait doesn't throw here. The next attempt gets the cancelled token, and
            // the check after it reports the cancellation.
            co_await Settled(_delays->Delay(_settings.RetryDelay, token));
        }
        auto outcome = co_await Settled(Try(request, read, token));
        if (outcome.IsCompleted()) {
            co_return outcome.Value();
        }
        auto error = outcome.Error();
        if (token.IsCancelled()) {
            throw OperationCanceled("Corbel http request has been cancelled", error);
        }
        const auto* status = As<CorbelStatusHttpException>(error);
        // With a single attempt the error comes out unwrapped. Lost connections, time limits and
        // unreadable bodies have no status here, so they are repeated, as are statuses such as
        // 503; a 404 ends the loop at once.
        if (_settings.RetriesCount <= 1 || !As<CorbelHttpException>(error) || (status && status->IsClientError())) {
            std::rethrow_exception(error);
        }
        errors.push_back(error);
        _log->WarnFormat("Attempt {0} failed: {1}", errors.size(), Describe(error));
        // With RetriesCount 3, the third error ends the loop, so there are two waits and none
        // after the last attempt.
        if (std::ssize(errors) >= _settings.RetriesCount) {
            auto message = "All " + std::to_string(errors.size()) + " retries failed";
            throw CorbelRetryHttpException(message, std::move(errors));
        }
    }
}

Task<CorbelHttpResponse<>> CorbelHttpClient::Try(HttpRequest request, ReadBody read, CancellationToken token) {
    if (_settings.Timeout <= TimeSpan::zero()) {
        co_return co_await SendOnce(std::move(request), std::move(read), std::move(token));
    }
    try {
        // The request is copied for the attempt, not moved, as the handler below still needs its
        // method and address.
        co_return co_await _timeoutExecutor->Execute(
            "TimeoutCorbelHttpClientDecorator.Execute",
            [&](CancellationToken limited) { return SendOnce(request, read, std::move(limited)); }, _settings.Timeout,
            std::move(token));
    } catch (const TimeoutError&) {
        throw CorbelRequestTimeoutHttpException(request.Method, request.Url, _settings.Timeout);
    }
}

Task<CorbelHttpResponse<>> CorbelHttpClient::SendOnce(HttpRequest request, ReadBody read, CancellationToken token) {
    auto method = request.Method;
    auto url = request.Url;
    auto sending = co_await Settled(_httpService->SendRequestAsync(std::move(request), token));
    if (As<NoResponseError>(sending.Error())) {
        throw CorbelConnectionHttpException(As<std::exception>(RootCause(sending.Error()))->what(), sending.Error());
    }
    auto reply = sending.Value();
    if (reply->Status() != 200) {
        auto incident = ReadIncident(reply->Headers());
        if (reply->Status() == 401) {
            throw CorbelUnauthorizedHttpException(method, url, std::move(incident));
        }
        throw CorbelStatusHttpException(method, url, reply->Status(), std::move(incident));
    }
    auto body = co_await Settled(read(reply, std::move(token)));
    // An error thrown by the body's check lands here too, and as a CorbelHttpException it lets
    // Repeat() try again.
    if (body.IsFailed()) {
        throw CorbelResponseReadingHttpException(body.Error());
    }
    co_return CorbelHttpResponse<>{body.Value(), reply->Headers()};
}

}  // namespace Corbel::V6
