/*
 * Assembles a chain of HTTP services. A call passes from the outermost decorator inwards to the
 * transport, and its outcome comes back the same way. Build() starts with the transport, puts
 * tracing directly around it and then adds the collected decorators by ascending number. Because
 * tracing lies inside the retries, one call that is sent three times leaves three events.
 * Dispose() travels inwards too.
 */
#include "Libraries/Veltrano.Http/HttpServiceBuilder.h"

namespace Veltrano::Http {

using namespace ClientLibraries::Common;
using namespace Halcy::Beatwell::Abstractions;

namespace {

class Transport final : public Object, public IHttpService {
public:
    explicit Transport(Ref<HttpTransport> transport) : _transport(std::move(transport)) {}

    Task<HttpResponse> GetStringResponseAsync(HttpRequest request, CancellationToken token) override {
        // The token is copied here because reading the body needs it again, so a cancellation can
        // end either of the two steps.
        const auto reply = co_await SendRequestAsync(std::move(request), token);
        auto content = co_await reply->ReadText(token);
        co_return HttpResponse{reply->Status(), reply->Headers(), std::move(content)};
    }
    Task<Ref<HttpReply>> SendRequestAsync(HttpRequest request, CancellationToken token) override {
        return _transport->Send(std::move(request), std::move(token));
    }
    void Dispose() override { _transport->Dispose(); }

private:
    Ref<HttpTransport> _transport;
};

// Publishes a trace event for each call.
class BeatwellDecorator final : public Object, public IHttpService {
public:
    BeatwellDecorator(Ref<IHttpService> service, Ref<IClock> clock)
        : _service(std::move(service)), _clock(std::move(clock)) {}

    Task<HttpResponse> GetStringResponseAsync(HttpRequest request, CancellationToken token) override {
        return ExecuteAsync(&IHttpService::GetStringResponseAsync, std::move(request), std::move(token));
    }
    Task<Ref<HttpReply>> SendRequestAsync(HttpRequest request, CancellationToken token) override {
        return ExecuteAsync(&IHttpService::SendRequestAsync, std::move(request), std::move(token));
    }
    void Dispose() override { _service->Dispose(); }

private:
    // Settled() hands back a failure or cancellation as an outcome instead of throwing it, so the
    // event is also published for calls that fail. The latency of SendRequestAsync ends with the
    // headers, while that of GetStringResponseAsync includes the body.
    template <class TResponse>
    Task<TResponse> ExecuteAsync(SendOperation<TResponse> send, HttpRequest request, CancellationToken token) {
        const auto call = std::make_shared<HttpCallV2>();
        // Must come before the request is moved away below. Without a '?', find() returns npos and
        // substr() keeps the whole URL.
        call->Url = request.Url.substr(0, request.Url.find('?'));
        call->StartTimeUtc = _clock->UtcNow();
        const auto start = _clock->Elapsed();
        auto outcome = co_await Settled((_service.get()->*send)(std::move(request), std::move(token)));
        call->Latency = _clock->Elapsed() - start;
        call->Exception = outcome.Error();
        if (outcome.IsCompleted()) {
            call->StatusCode = StatusCodeOf(outcome.Value());
        }
        BeatwellManager::Publish(call);
        // For a failed call, Value() throws the error again, so the retries outside still see it.
        co_return outcome.Value();
    }

    Ref<IHttpService> _service;
    Ref<IClock> _clock;
};

// Sends a call again if it fails with a NoResponseError. Other errors don't match the predicate,
// and a status such as 503 isn't an error here.
class RetryHttpServiceDecorator final : public Object, public IHttpService {
public:
    RetryHttpServiceDecorator(Ref<IHttpService> service, ProgressiveDelayRetryPolicy policy, Ref<IDelays> delays)
        : _service(std::move(service)),
          _retrier(Make<Retrier>(
              policy, [](const std::exception_ptr& error) { return As<NoResponseError>(error) != nullptr; },
              std::move(delays))) {}

    Task<HttpResponse> GetStringResponseAsync(HttpRequest request, CancellationToken token) override {
        return ExecuteAsync(&IHttpService::GetStringResponseAsync, std::move(request), token);
    }
    Task<Ref<HttpReply>> SendRequestAsync(HttpRequest request, CancellationToken token) override {
        return ExecuteAsync(&IHttpService::SendRequestAsync, std::move(request), token);
    }
    void Dispose() override {
        // The pauses end first, so that a call waiting in one doesn't go on to another attempt on
        // the disposed service.
        _disposing.Cancel();
        _service->Dispose();
    }

private:
    // The lambda keeps the original request and passes a copy to each attempt, because a later
    // attempt may need it again. It also holds the service, which therefore lives as long as the
    // lambda. An attempt gets only the caller's token; on disposal, the inner service is what
    // cancels it.
    template <class TResponse>
    Task<TResponse> ExecuteAsync(SendOperation<TResponse> send, HttpRequest request, const CancellationToken& token) {
        // Disposing the service also ends the pauses between attempts.
        return _retrier->ExecuteAsync([service = _service, send, request = std::move(request),
                                       token] { return (service.get()->*send)(request, token); },
                                      CancellationSource(token, _disposing.Token()).Token());
    }

    Ref<IHttpService> _service;
    Ref<Retrier> _retrier;
    CancellationSource _disposing;
};

}  // namespace

HttpServiceBuilder& HttpServiceBuilder::Timeout(TimeSpan limit) {
    _options.TimeLimit = limit;
    return *this;
}

// The host goes into the URL as it is, so it must come without a scheme, and an IPv6 address needs
// its brackets.
HttpServiceBuilder& HttpServiceBuilder::UseProxy(const std::string& host, int port) {
    _options.Proxy = "http://" + host + ":" + std::to_string(port);
    return *this;
}

// upper_bound finds the place behind equal numbers, which keeps the list sorted and the order of
// adding intact. After adding -89, -91 and -91, the list holds -91, -91, -89.
HttpServiceBuilder& HttpServiceBuilder::Decorate(Decorator decorate, int orderNumber) {
    const auto place = std::ranges::upper_bound(_decorators, orderNumber, {}, &std::pair<int, Decorator>::first);
    _decorators.emplace(place, orderNumber, std::move(decorate));
    return *this;
}

// The lambda copies the policy and the delays and doesn't refer to the builder, which may be a
// temporary. A second call adds another layer of retries: with 3 repeats in both, up to 4 * 4 = 16
// attempts.
HttpServiceBuilder& HttpServiceBuilder::RetryOnNetworkErrors(ProgressiveDelayRetryPolicy policy) {
    return Decorate(
        [policy, delays = _delays](Ref<IHttpService> inner) {
            return Make<RetryHttpServiceDecorator>(std::move(inner), policy, delays);
        },
        RetryOrder);
}

// Each call makes a new transport and runs the decorator functions again, so these must bear being
// called more than once.
Ref<IHttpService> HttpServiceBuilder::Build() const {
    Ref<IHttpService> service = Make<Transport>(Make<HttpTransport>(_clock, _delays, _options));
    service = Make<BeatwellDecorator>(std::move(service), _clock);
    for (const auto& [orderNumber, decorate] : _decorators) {
        service = decorate(std::move(service));
    }
    return service;
}

}  // namespace Veltrano::Http
