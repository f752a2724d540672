#pragma once

#include "Libraries/ClientLibraries.Common/Retrier.h"
#include "Libraries/Halcy.Beatwell.Abstractions/Beatwell.h"
#include "Libraries/Veltrano.Http/IHttpService.h"

namespace Veltrano::Http {

// Builds an HTTP service: a transport with its own connections, and decorators around it.
class HttpServiceBuilder {
public:
    using Decorator = std::function<Ref<IHttpService>(Ref<IHttpService> inner)>;
    static constexpr int RetryOrder = -90;

    HttpServiceBuilder(Ref<IClock> clock, Ref<IDelays> delays) : _clock(std::move(clock)), _delays(std::move(delays)) {}

    // The time limit of requests that don't have their own.
    HttpServiceBuilder& Timeout(TimeSpan limit);
    HttpServiceBuilder& UseProxy(const std::string& host, int port);
    // Adds a decorator. The one with the lowest number is nearest to the transport; equal ones keep the order of
    // adding. Those below RetryOrder see every attempt, the others only the whole call.
    HttpServiceBuilder& Decorate(Decorator decorate, int orderNumber);
    // Repeats calls that got no response. Any response ends the call, whatever its status.
    HttpServiceBuilder& RetryOnNetworkErrors(ClientLibraries::Common::ProgressiveDelayRetryPolicy policy = {
                                                 .MaxRetryAttemptsCount = 3, .DelayBaseline = Seconds(0.1)});
    Ref<IHttpService> Build() const;

private:
    Ref<IClock> _clock;
    Ref<IDelays> _delays;
    HttpOptions _options;
    std::vector<std::pair<int, Decorator>> _decorators;
};

// The trace event of an attempt that reached the transport.
struct HttpCallV2 final : Halcy::Beatwell::Abstractions::IBeatwellEvent {
    std::string Url;  // without its query, which may hold secrets
    UtcTime StartTimeUtc;
    TimeSpan Latency{};
    int StatusCode = 0;
    std::exception_ptr Exception;  // set if there was no response, and so no status
};

}  // namespace Veltrano::Http
